/*
 * Hands each request for the object store to Kit under a call name that begins with
 * "objectStore.": save() and callFunction() go through Kit::ask with the caller's completion,
 * while the set-up and the installation are only noted and report nothing back.
 */
#include "platform/kits/object_store_kit.h"

#include "platform/core/journal.h"
#include "platform/kits/kit.h"
#include "platform/store/settings.h"

void ObjectStoreKit::configure(bool keepsLocalData) {
    const QString server = "https://" + Settings::text("hosts.objectStore") + Kit::setting("objectStore.path");
    Kit::note("objectStore.configure", {{"applicationId", Kit::setting("objectStore.applicationId")},
                                        {"server", server},
                                        {"keepsLocalData", keepsLocalData}});
}

void ObjectStoreKit::save(const QString& className, const Json& fields, const KitCompletion& completion) {
    Kit::ask("objectStore.save", {{"class", className}, {"fields", fields}}, completion);
}

void ObjectStoreKit::saveInstallation(const QByteArray& deviceToken, const Json& fields) {
    // The token is raw bytes, so it is noted as hex text, and as a Secret.
    Kit::note("objectStore.saveInstallation", {{"deviceToken", Secret(deviceToken.toHex())}, {"fields", fields}});
}

void ObjectStoreKit::callFunction(const QString& name, const Json& parameters, const KitCompletion& completion) {
    Kit::ask("objectStore.callFunction", {{"name", name}, {"parameters", parameters}}, completion);
}
