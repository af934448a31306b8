#pragma once

class Json;
struct LaunchOptions;

// The app's side of the deep-link and referral service.
class BranchHandler {
public:
    static void initBranch(const LaunchOptions& options);
    static void appendBranchInviteUserInfo(Json& parameters);
};
