#pragma once

class Image;
class Json;

// Reacts to what concerns the whole app rather than one screen: logins, going to the background and back, requests
// for a rating, an invitation, a new avatar, the code scanner. Main thread.
class EventsHandler {
public:
    // Once a run, before the start-up.
    static void registerObservers();
    // The work of every minute. The home screen starts it, once.
    static void startLoopCheck();

private:
    static void onNotifyInvitedByUserFirstOpen(const Json& inviter);
    static void onNotifyRateMe();
    static void onNotifyApp100();
    static void onNotifyUserPhotoImageUpload(const Image& image);
    static void showBarScanner();
    static void onNotifyEnterApp();
    static void onNotifyUserLogined();
    static void notifyEnterBackground();
};
