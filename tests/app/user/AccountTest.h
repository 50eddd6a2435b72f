// AccountTest: a family or a teacher whose member server misbehaves at chosen calls.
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
    // The next call of a kind goes wrong.
    void Trouble(const std::string& call, const std::string& how) {
        troubled = call;
        callsBefore = server.Control("calls").size();
        server.Control("misbehave", fmt::format(R"({{"call": "{}", "times": 1, {}}})", call, how));
    }
    void AwaitTrouble() {
        for (int frames = 0; server.Control("calls").find(troubled, callsBefore) == std::string::npos;
             ++frames) {
            ASSERT_LT(frames, 3600) << "nobody calls " << troubled;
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
        Trouble("open-app-sync",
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
    std::string troubled;
    size_t callsBefore = 0;
};
