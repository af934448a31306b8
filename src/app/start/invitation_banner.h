#pragma once

#include "toolkit/view/view.h"

// Tells a new customer which friend invited them. It slides in after a while and goes by itself.
class InvitationBanner : public View {
public:
    static void show(const QString& name, const QString& avatarUrl);

    InvitationBanner(const QString& name, const QString& avatarUrl);

private:
    void slideIn();
    void fadeOut();
};
