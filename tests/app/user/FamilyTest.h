// FamilyTest: devices with the app's data and 120 lessons, and a member server with a family account.
//
// After each test, no credential may be in any file or log entry, and no email address in the log.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Json.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Scenes.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"
#include "tools/member_server/MemberServer.h"

#include <fstream>
#include <set>

class FamilyTest : public EngineTest {
protected:
    static constexpr const char* Mila = "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01"; // at lesson 12, task 2
    static constexpr const char* Jonas = "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a02";

    FamilyTest() {
        Device::isDevelopmentBuild = true; // regardless of how the tests were built
        QvApi::BaseAddress = server.Url();
        WebRequest::countHeldBack = [this] { return server.HeldBack(); };
        std::filesystem::create_directories(folder);
        std::string lessons;
        for (int id = 0; id < 120; ++id)
            lessons += fmt::format("<LessonSO id='{}' type='{}'/>", id, id == 1 ? "Onboarding" : "Normal");
        std::ofstream(folder / "family lessons.xml")
            << "<LessonSequenceSO>" << lessons << "</LessonSequenceSO>";
        std::ofstream(folder / "family manager.xml")
            << "<Object><LessonDataManager defaultLessonSequence='family lessons'/></Object>";
        StartOn("tablet");
    }
    void TearDown() override {
        SimulatedDevice::I() = {};
        DiskSpace::simulatedSize = 0;
        EngineTest::TearDown();
        WebRequest::countHeldBack = {};
        EXPECT_EQ(server.NotUnderstood(), "");
        ExpectNoSecrets();
        std::filesystem::remove_all(folder);
    }

    // Closes the app, and restarts it on the device with this name.
    void StartOn(const std::string& device) {
        MainLoop::Close();
        Files::SetDataFolder(folder / device);
        SimulatedDevice::I().id = device;
        Resources::SetFolder(folder);
        Resources::Load<ObjectTemplate>("family manager")->Instantiate();
    }
    static void SetOffline(bool offline) {
        SimulatedDevice::I().network = offline ? NetworkKind::None : NetworkKind::LocalNetwork;
    }
    template <class T> T Finish(Task<T> task) {
        while (!task.IsOver()) Frames(1);
        return task.Result();
    }

    void LogInTeacher() {
        secrets.insert("246810");
        const auto login = Finish(QvApi::TeacherLogin("kim@school.example", "246810"));
        LoginHelper::LogInTeacher(*login.data, "246810");
    }
    // As on the page with the teacher's classes. Returns nothing if the server refuses.
    ChildHandle LogInPupil(const TeacherChild& pupil) {
        const auto reply = Finish(QvApi::TeacherSwitchChild(pupil.childsId, pupil.userId));
        if (!reply.data) return {};
        Users().LoginRemoteGrownup({.emailAddr = "kim@school.example",
                                    .children = {std::make_shared<ChildModel>(*reply.data)},
                                    .teacherId = 1003,
                                    .pin = "246810"});
        return Users().CurrentChild();
    }
    void LogIn() {
        auto reply = Finish(QvApi::GrownupLogin("robin@family.example"));
        if (reply.ContainsError(ResponseError::UnvalidatedDevice)) {
            server.Control("open-mail");
            reply = Finish(QvApi::GrownupValidateDevice("robin@family.example"));
        }
        ASSERT_TRUE(reply.Successful()) << reply.ListAllErrorTypes();
        LoginHelper::LogInGrownup(*reply.data);
        secrets.insert(reply.data->loginHash);
    }
    static ChildModel& Child(const char* id) { return *Users().GetChildById(id); }
    static GrownupModel Stored() { return FromJson<GrownupModel>(Files::Read(UserManager::FilePath())); }
    static std::pair<int, int> Place(const ChildModel& child) {
        return {child.CurrentLessonIndex(), child.CurrentTaskIndex()};
    }

    void ExpectNoSecrets() const {
        auto expectNone = [&](const std::string& where, const std::string& text) {
            for (auto& secret : secrets)
                EXPECT_FALSE(text.find(secret) != std::string::npos) << "a credential is in " << where;
        };
        for (auto& entry : log) {
            expectNone("the log", entry);
            EXPECT_EQ(entry.find("@"), std::string::npos) << entry;
            EXPECT_EQ(entry.find("%40"), std::string::npos) << entry;
        }
        for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file()) expectNone(entry.path(), Files::Read(entry));
    }

    const std::filesystem::path folder =
        testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name();
    MemberServer server{{.now = Clock::UnixMilliseconds}};
    std::set<std::string> secrets;
};
