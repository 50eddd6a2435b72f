// SignedInAccount: remembers who was signed in before a wait, since someone else may be afterwards.
//
//     const SignedInAccount accountBefore;
//     const auto reply = co_await QvApi::ArchiveChild(childId);
//     if (!accountBefore.IsStillSignedIn()) co_return;
#pragma once

#include "app/user/ExtraUserData.h"

class SignedInAccount {
public:
    bool IsStillSignedIn() const { return ExtraUserData::CurrentNamespace() == name; }

private:
    const std::string name = ExtraUserData::CurrentNamespace();
};
