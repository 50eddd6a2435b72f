// FilmsTest: a server with two-second films, and a small curriculum. Only the alphabet song comes with the
// app.
#pragma once

#include "app/base/PrefsUtil.h"
#include "app/films/DownloadsManager.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/draw/Display.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"
#include "tools/member_server/MemberServer.h"

#include <cstdlib>
#include <fstream>

class FilmsTest : public EngineTest {
protected:
    static void SetUpTestSuite() {
        std::filesystem::create_directories(folder / "server");
        const std::string how = "ffmpeg -v error -y -f lavfi -i color=red:s=64x48:r=30:d=2 -f lavfi -i "
                                "sine=440:d=2 -pix_fmt yuv420p -movflags +faststart ";
        ASSERT_EQ(std::system((how + (folder / "server/SoundStoryM.mp4").string()).c_str()), 0);
        copy_file(folder / "server/SoundStoryM.mp4", folder / "server/SoundStoryS.mp4");
    }
    static void TearDownTestSuite() { std::filesystem::remove_all(folder); }

    FilmsTest() {
        Display::Open("Films", Window::Kind::Headless, {64, 48});
        const auto app = folder / "app";
        std::filesystem::create_directories(app / "Videos");
        std::filesystem::create_directories(app / "Lessons");
        std::filesystem::create_directories(app / "Data");
        for (const char* used : {"Lessons/VideoPlayer.xml", "Data/Dialogs.xml"})
            copy_file(std::filesystem::path("content") / used, app / used);
        Write(app / "Videos/AbcSong.mp4", WholeFilm());
        Write(app / "lessons.xml",
              "<LessonSequenceSO><LessonSO id='1' story='SoundStoryM'/><LessonSO id='2' "
              "story='SoundStoryS'/><LessonSO id='3'/><LessonSO id='4'/></LessonSequenceSO>");
        Write(app / "start.xml", "<UnlockCurriculumSo><Start key='-1'><VideoDataObjectSO "
                                 "videoNameKey='AbcSong'/></Start></UnlockCurriculumSo>");
        Write(app / "managers.xml",
              "<Object>"
              "<LessonDataManager defaultLessonSequence='lessons' startingUnlockedRewardsCurriculum='start'/>"
              "<DownloadsManager bundledFallbackVideos='AbcSong'/></Object>");
        Resources::SetFolder(app);
        Files::SetDataFolder(folder / "data");
        DownloadsManager::QvVideosUrl = server.Url() + "new/";
        WebRequest::countHeldBack = [this] { return server.HeldBack(); };
        Resources::Load<ObjectTemplate>("managers")->Instantiate();
    }
    void TearDown() override {
        SimulatedDevice::I() = {};
        DiskSpace::simulatedSize = 0;
        WebRequest::countHeldBack = {};
        EngineTest::TearDown();
        Display::Close();
        for (const char* own : {"app", "data"}) std::filesystem::remove_all(folder / own);
    }

    static void Write(const std::filesystem::path& file, const std::string& text) {
        std::ofstream(file, std::ios::binary) << text;
    }
    static std::string WholeFilm() { return Files::Read(folder / "server/SoundStoryM.mp4"); }

    DownloadsManager::DownloadStatus Fetch(VideoNameKey name) {
        const auto download = DownloadsManager::I()->DownloadVideo(name);
        while (!download->IsDone()) Frames(1);
        return download->status;
    }
    // As if it had been downloaded.
    static void StoreFilm(VideoNameKey name, const std::string& bytes) {
        Write(DownloadsManager::GetVideoDownloadPath(name), bytes);
        PrefsUtil::RecordFileDownloaded(EnumName(name) + ".mp4");
    }

    static inline const std::filesystem::path folder =
        testing::TempDir() + "films" + std::to_string(getpid());
    MemberServer server{{.films = folder / "server"}};
};
