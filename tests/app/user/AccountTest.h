// AccountTest: a family or teacher account on a member server that fails on request.
#pragma once

#include "tests/app/user/FamilyTest.h"

class AccountTest : public FamilyTest {
protected:
    std::pair<int, int> PlaceOnServer(const char* id) {
        const auto reply = Finish(QvApi::OpenAppSync());
        for (auto& child : reply.data->children)
            if (child->childsId == id) return Place(*child);
        return {-1, -1};
    }
    // Makes the next call of this kind fail.
    void BreakNextCall(const std::string& call, const std::string& how) {
        brokenCall = call;
        callsBefore = server.Control("calls").size();
        server.Control("misbehave", fmt::format(R"({{"call": "{}", "times": 1, {}}})", call, how));
    }
    void AwaitBrokenCall() {
        for (int frames = 0; server.Control("calls").find(brokenCall, callsBefore) == std::string::npos;
             ++frames) {
            ASSERT_LT(frames, 3600) << "nobody calls " << brokenCall;
            Frames(1);
        }
    }
    void SignUpWithoutAddress() {
        const auto signup = Finish(QvApi::FtueSignup(
            {.childsAge = "4", .childsGender = "male", .childsName = "Ole", .noEmail = true}));
        ASSERT_TRUE(signup.data) << signup.ListAllErrorTypes();
        secrets.insert(signup.data->loginHash);
        Users().LoginNewGrownup(*signup.data);
    }
    void SyncFindsMila(const std::string& members) {
        BreakNextCall("open-app-sync",
                      fmt::format(R"("body": {{"status": "success", "data": {{"email": "robin@family.example",
                                "children": [{{"childsId": "{}", "childsName": "Mila",
                                               "childsGender": "female", {}}}]}}}})",
                                  Mila, members));
    }
    void LogInOn(const std::vector<const char*>& devices) {
        for (const char* device : devices) {
            StartOn(device);
            LogIn();
        }
    }

private:
    std::string brokenCall;
    size_t callsBefore = 0;
};
