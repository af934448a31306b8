#include "routing/branch_handler.h"

#include "platform/core/pending.h"

void BranchHandler::initBranch(const LaunchOptions& options) {
    PENDING("BranchHandler::initBranch");
}

void BranchHandler::appendBranchInviteUserInfo(Json& parameters) {
    PENDING("BranchHandler::appendBranchInviteUserInfo");
}
