#include "ui/widgets/entry_field.h"

#include <QRegularExpression>

#include "app/core/i_context.h"
#include "user/kq_user.h"

QString mailIn(const TextInput& field) {
    // Of her own the mark may be a part: the shop may have taken it when she signed up.
    if (field.text() == IContext::getCtx()->user->usermail) return field.text();
    static const QRegularExpression unseenMarks(R"(\p{Cf}+)");
    return field.text().remove(unseenMarks).trimmed();
}
