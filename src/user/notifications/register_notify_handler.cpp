/*
 * Opens the notification prompt in a sheet that drops in, unless shownKey has been used before.
 * The sheet is built in a job posted to the main queue, so the caller returns first. The shared
 * isHasPop flag is up while the sheet is open.
 */
#include "user/notifications/register_notify_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/ex_util.h"
#include "platform/queues/main_queue.h"
#include "toolkit/overlays/form_sheet.h"
#include "user/notifications/notification_prompt_view.h"

void RegisterNotifyHandler::showRegisterNotify() {
    if (!EXUtil::isFirstTimeUse(shownKey)) return;
    MainQueue::post([] {
        const auto prompt = make<NotificationPromptView>();
        const auto sheet = make<FormSheet>(prompt, prompt->getCalSize());
        sheet->setEntrance(FormSheet::Entrance::Drop);
        sheet->setCornerRadius(8);
        sheet->onDismissed = [] { IContext::getCtx()->envs->isHasPop = false; };
        // Another pop-up that was on its way in may have cleared the flag meanwhile.
        const auto holdOthersBack = [] { IContext::getCtx()->envs->isHasPop = true; };
        // The same callback also goes to open(), so that the flag can be raised a second time;
        // onDismissed lowers it.
        holdOthersBack();
        sheet->open(true, holdOthersBack);
    });
}
