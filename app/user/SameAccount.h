// SameAccount: after a wait, tells whether the account is still signed in that was when the wait began.
//
//     const SameAccount account;
//     const auto reply = co_await QvApi::ArchiveChild(childId);
//     if (!account) co_return;
#pragma once

#include "app/user/ExtraUserData.h"

class SameAccount {
public:
    explicit operator bool() const { return ExtraUserData::CurrentNamespace() == name; }

private:
    const std::string name = ExtraUserData::CurrentNamespace();
};
