// SameAccount: checks whether the same account is still signed in after a wait.
//
//     const SameAccount isSameAccount;
//     const auto reply = co_await QvApi::ArchiveChild(childId);
//     if (!isSameAccount) co_return;
#pragma once

#include "app/user/ExtraUserData.h"

class SameAccount {
public:
    explicit operator bool() const { return ExtraUserData::CurrentNamespace() == name; }

private:
    const std::string name = ExtraUserData::CurrentNamespace();
};
