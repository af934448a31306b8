#pragma once

#include "app/net/kq_cloud.h"
#include "platform/core/ref.h"

class View;

// Puts the text on the pasteboard and tells the customer so.
void copyAndTell(const QString& text);

// A request that belongs to no screen, and so runs to its end. A HUD covers `host`, or else the key window, meanwhile.
void getUnderHUD(const Ref<View>& host, const QString& path, const Json& params, const KQCloud::Finish& finish);
