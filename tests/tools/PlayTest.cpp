#include "tests/tools/Program.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <nlohmann/json.hpp>
#include <regex>
#include <unistd.h>

using nlohmann::json;

// Returns the output of `play`, including the app's log.
static std::pair<std::string, int> Play(const std::string& arguments) { return RunProgram(PLAY, arguments); }

// Uses its own folder for each run.
class PlayInFolder : public testing::Test {
protected:
    const std::filesystem::path folder = testing::TempDir() + "play" + std::to_string(getpid());

    ~PlayInFolder() override { std::filesystem::remove_all(folder); }
};

// The member server's port and the data folder are different in each run.
static std::string WithoutPlaces(const std::string& log) {
    return std::regex_replace(log, std::regex("127\\.0\\.0\\.1:[0-9]+|quorvel-[A-Za-z0-9]{6}"), "HERE");
}

TEST(Play, RunsWithTheSameSeedAreAlikeFrameForFrame) {
    const auto [log, result] = Play("tests/journeys/start.play --seed 5");
    EXPECT_EQ(result, 0) << log;
    EXPECT_EQ(WithoutPlaces(Play("tests/journeys/start.play --seed 5").first), WithoutPlaces(log));
}

TEST(Play, SaysWhatWasThereInstead) {
    constexpr struct {
        const char *step, *answer;
    } cases[] = {
        {"expect scene Moon", "the scene is 'FTUE'"},
        {"expect no scene FTUE", "it is there"},
        {"expect object Moon", "there is no active object 'Moon'; at the top there are "},
        {"expect element Moon", "no element on the screen has the name or the class 'Moon'"},
        {"tap Moon", "there is no 'Moon'; "},
        {"wait soon", "expected seconds, found 'soon'"},
        {"wait", "this step needs seconds"},
        {"time 2026-02-30", "there is no day 2026-02-30"},
        {"jump", "there is no step 'jump'; 'help' lists them all"},
        {R"(expect log "a # b" # and a remark)", "no entry contains 'a # b'; the last one says: "},
        {"help", "expect FACT "},
    };
    std::string steps = "until scene FTUE";
    for (auto& [step, answer] : cases) steps += std::string("\n") + step;
    const auto [log, result] = Play("- <<'END'\n" + steps + "\nEND\n");
    EXPECT_EQ(result, 1);
    for (auto& [step, answer] : cases) EXPECT_NE(log.find(answer), log.npos) << step << "\n" << log;

    EXPECT_EQ(Play("nowhere.play"), std::pair(std::string("There is no file nowhere.play\n"), 2));
    EXPECT_EQ(Play("- --scene Moon </dev/null").second, 2);
    EXPECT_TRUE(Play("--help").first.starts_with("play FILE"));
}

TEST(Play, AnErrorThatTheNextStepDoesNotExpectFails) {
    const auto play = [](const std::string& next) {
        return Play(R"(- <<'END'
until scene FTUE
members misbehave {"body":"<html>"}
link "quorvel://open?qvdest=login&qvlogintype=teacher&qvemail=kim%40school.example"
load AppStart
wait 3
)" + next + "\nEND\n");
    };
    const auto [log, result] = play("wait 0");
    EXPECT_EQ(result, 1);
    EXPECT_NE(log.find("wait 3\n    the app has logged an error: "), log.npos) << log;
    EXPECT_EQ(play("expect error JSON").second, 0);
}

TEST_F(PlayInFolder, ReportsEachMistakeInTheContentOnce) {
    constexpr struct {
        const char *file, *text, *message;
    } cases[] = {
        {"Books/Hat.xml", "<BookDataObjectSO id='1' cover='Magennta'/>",
         "Books/Hat.xml:1: there is no 'Magennta' here, but 'Magenta'"},
        {"Books/Pan.xml", "<BookDataObjectSO cover='Blue'/>",
         "Books/Pan.xml:1: a book needs an id of its own"},
        {"Onboarding/Responses.xml",
         "<FtueResponsePageDataSO><responsePages>\n<Page "
         "headerLable='Hello'/></responsePages></FtueResponsePageDataSO>",
         "Onboarding/Responses.xml:2: 'Page' has no 'headerLable', but 'headerLabel'"},
        {"Map/Stone.xml", "<Object>\n<SpriteRenderer colour='#ffffff'/></Object>",
         "Map/Stone.xml:2: 'SpriteRenderer' has no 'colour', but 'color'"},
        {"Scenes/Moon.xml", "<Scene>\n\n<Object nmae='Rover'/></Scene>",
         "Scenes/Moon.xml:3: 'Object' has no 'nmae', but 'name'"},
        {"Scenes/Sky.xml",
         "<Scene>\n<Object><SunAnimations correctAnimationTriggers='Whirl Cher'/></Object></Scene>",
         "Scenes/Sky.xml:2: no figure has a move on 'Cher', but 'Cheer'"},
        {"Sun.cpp", "sun->Fire(\"Cheer\");\nsun->Fire(\"Whril\");",
         "Sun.cpp:2: no figure has a move on 'Whril', but 'Whirl'"},
        {"Scenes/Bell.xml",
         "<Scene>\n<Object name='Bell'><Tappable onPressed='#Bell.RingMsg'/></Object></Scene>",
         "Scenes/Bell.xml:2: 'Bell' has no method 'RingMsg'"},
        {"Map/Sway.xml", "<Animation><layers><Layer>\n<State clip='sway'/></Layer></layers></Animation>",
         "Map/Sway.xml:1: there is no clip 'sway'"},
        {"Layouts/Page.xml", "<Element>\n<Label txt='Hello'/></Element>",
         "Layouts/Page.xml:2: 'Label' has no 'txt', but 'text'"},
        {"UI/Phone.xml", "<PanelSettings theme='Styles/Page'\n match='half'/>",
         "UI/Phone.xml:1: expected a number, found 'half'"},
        {"Data/Plan.xml",
         "<LessonSequenceSO>\n<LessonSO id='1'>\n<CharacterDataObjectSO audioClipFileName='Samm'/></LessonSO>"
         "</LessonSequenceSO>",
         "Data/Plan.xml:3: there is no SoundClip 'Characters/Audio Clips/Samm'"},
        {"Data/Cards.xml",
         "<SuggestedActivitiesSO>\n<Find picture='Lessons/Pictures/suop'/></SuggestedActivitiesSO>",
         "Data/Cards.xml:2: there is no Picture 'Lessons/Pictures/suop'"},
        {"Data/Tips.xml",
         "<TaskTextSO>\n<NewLetter><Tip page='SoundSlidr'>Slide!</Tip></NewLetter></TaskTextSO>",
         "Data/Tips.xml:2: there is no 'SoundSlidr' here, but 'SoundSlider'"},
        {"Onboarding/Replies.xml",
         "<FtueResponsePageDataSO><responsePages>\n<Page image='Onboarding/Lapp'/></responsePages>"
         "</FtueResponsePageDataSO>",
         "Onboarding/Replies.xml:2: there is no Picture 'Onboarding/Lapp'"},
        {"Layouts/Slide.xml", "<Element>\n<SlidePicture picture='Onboarding/Lapp'/></Element>",
         "Layouts/Slide.xml:2: there is no Picture 'Onboarding/Lapp'"},
        {"Minigames/Listings.xml", "<GameListings>\n<Game viewDataKey='partytme'/></GameListings>",
         "Minigames/Listings.xml:2: there is no game 'partytme'"},
        {"Minigames/Letters.xml", "<LetterTable>\n<Letter letter='a' words='aple'/></LetterTable>",
         "Minigames/Letters.xml:2: there is no Picture 'Lessons/Pictures/aple'"},
        {"Styles/Page.css", "Label {\n\n    colour: #fff;\n}",
         "Styles/Page.css:3: there is no property 'colour'"},
    };
    for (auto& [file, text, message] : cases) {
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    }
    std::ofstream(folder / "Sun.figure") << "<svg><move on='Cheer'/><move on='Whirl'/></svg>";
    const auto [said, result] = Play("--check " + folder.string() + " --content " + folder.string());
    EXPECT_EQ(result, 1);
    for (auto& [file, text, message] : cases)
        EXPECT_NE(said.find((folder / message).string()), said.npos) << message << " in\n" << said;
    EXPECT_EQ(std::ranges::count(said, '\n'), std::ssize(cases)) << said;
}

TEST(Play, EachEntryOfTheLogIsFoundOnce) {
    const char* steps =
        "- <<'END'\nuntil scene FTUE\nexpect log \"Push service\"\nexpect log \"Crash reporter\"\n"
        "expect no log \"Crash reporter\"\nEND\n";
    const auto [log, result] = Play(steps);
    EXPECT_EQ(result, 0) << log;
}

TEST_F(PlayInFolder, AFamilyThatHasLoggedInIsKnownTheNextTime) {
    const auto play = [this](const std::string& steps) {
        const auto [log, result] = Play("- --data " + folder.string() + " <<'END'\n" + steps + "\nEND\n");
        EXPECT_EQ(result, 0) << log;
    };
    play("login");
    play("until scene LessonsMap");
    for (const int lesson : {20, 12}) { // forward, then back
        play("map " + std::to_string(lesson));
        const json members = json::parse(std::ifstream(folder / "Members.json"));
        EXPECT_EQ(members["children"][0]["currentLessonIndex"], lesson);
    }

    // The account file is damaged, and there's no network to restore it.
    std::filesystem::resize_file(folder / "UserData.json", 100);
    play("network None\nuntil error \"Failed to load user data\"\nuntil text \"Log in\"\n"
         "network LocalNetwork\ntap \"Log in\"\ntap Continue\nuntil text \"Welcome back!\"\n"
         "tap WelcomeBackContinueButton\nuntil scene LessonsMap");
}
