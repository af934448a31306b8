#pragma once

class Json;
struct LaunchOptions;

// The app's side of the deep-link and referral service. Main thread.
class BranchHandler {
public:
    static void initBranch(const LaunchOptions& options);
    // To the parameters of a link that the customer shares.
    static void appendBranchInviteUserInfo(Json& parameters);

private:
    // The steps for the parameters of the link that has opened the app.
    static void handleOpening(const Json& parameters);
    static void parseCateRanks(const Json& parameters);
    static void parseCustomPids(const Json& parameters);
    static void parseDeeplink(const Json& parameters);
    static void parseInviteUser(const Json& parameters);
    static void parseAdAttribution(const Json& parameters);
};
