#include "app/base/PrefsUtil.h"
#include "app/curriculum/ActivityDataComprehensionMatchWord.h"
#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/curriculum/ActivityDataSpelling.h"
#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"
#include "app/curriculum/GameConfiguration.h"
#include "app/curriculum/GameContents.h"
#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/curriculum/TooltipTextSO.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

#include <algorithm>
#include <ctime>
#include <fstream>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

class CurriculumTest : public EngineTest {
protected:
    ~CurriculumTest() override { std::filesystem::remove_all(folder); }
    // A manager with a small curriculum.
    Ref<LessonDataManager> MakeManager() {
        std::filesystem::create_directories(folder);
        Resources::SetFolder(folder);
        Files::SetDataFolder(folder);
        std::ofstream(folder / "lessons.xml") << R"(
            <LessonSequenceSO>
                <LessonSO id="10" sound="b" game="race"/>
                <LessonSO id="11" sound="a"><GrownupGuideDataObjectSO taskType="Books"/></LessonSO>
                <LessonSO id="12">
                    <PostLessonSuggestionInfo suggestionText="Read"/><PostLessonSuggestionInfo suggestionText="Play"/>
                    <GameContentRewardSO id="7" minigameType="PartyTime" hiddenReward="true"/></LessonSO>
                <LessonSO id="13"><GameContentRewardSO id="8" minigameType="PartyTime"/><Find sound="M"/></LessonSO>
            </LessonSequenceSO>)";
        std::ofstream(folder / "race.xml") << R"(
            <MinigameDataObjectSO id="3" title="Race" minigameType="PartyTime">
                <startingUnlockedGameContentRewards><GameContentRewardSO id="6"/></startingUnlockedGameContentRewards>
            </MinigameDataObjectSO>)";
        std::ofstream(folder / "start.xml") << R"(
            <UnlockCurriculumSo>
                <Start key="-1">
                    <GrownupGuideDataObjectSO taskType="Books"/>
                    <GrownupGuideDataObjectSO taskType="Digraphs"/>
                </Start>
                <Lesson key="2"><GrownupGuideDataObjectSO taskType="SightWords"/></Lesson>
            </UnlockCurriculumSo>)";
        std::ofstream(folder / "manager.xml") << R"(
            <Object><LessonDataManager defaultLessonSequence="lessons" startingUnlockedRewardsCurriculum="start"/></Object>)";
        return Resources::Load<ObjectTemplate>("manager")->Instantiate()->Get<LessonDataManager>();
    }

    const std::filesystem::path folder = testing::TempDir() + "curriculum";
};

TEST_F(CurriculumTest, AllOfItLoadsQuicklyAndWithoutAMessage) {
    UseBuiltContent();
    const std::clock_t begin = std::clock(); // CPU time, so other programs don't matter
    auto sequence = Resources::Load<LessonSequenceSO>("Data/Curriculum");
    auto start = Resources::Load<UnlockCurriculumSo>("Data/StartingRewards");
    auto guides = Resources::Load<LessonSO>("Data/Grownup Guides");
    ASSERT_TRUE(sequence && start && guides);
    int written = 0;
    for (auto& so : sequence->ModelSos())
        if (auto lesson = LessonData::Load(so->lesson.GetNewTemplateResourcesPath())) {
            ++written;
            for (auto& task : lesson->tasks) {
                EXPECT_FALSE(task->activities.empty()) << lesson->lessonName;
                for (auto& page : task->activities)
                    if (auto show = dynamic_cast<ActivityDataFakeVideo*>(page.get()))
                        for (auto& slide : show->slides)
                            for (auto& segment : slide.segments)
                                for (auto& clip : {slide.audioClip, segment.independentAudioClip})
                                    EXPECT_TRUE(clip.empty() || Resources::Find(clip, ".ogg")) << clip;
            }
        }
    EXPECT_GE(written, 5);
    EXPECT_LT(double(std::clock() - begin) / CLOCKS_PER_SEC, 3) << "seconds, with sanitizers";

    auto guideTasks = LessonData::Load(guides->lesson.GetNewTemplateResourcesPath())->tasks;
    EXPECT_TRUE(guides->lesson.IsOnboarding());
    EXPECT_TRUE(std::ranges::all_of(guideTasks, [](auto& task) { return task->IsGrownupGuideTask(); }));
    EXPECT_TRUE(Resources::Load<TooltipTextSO>("Data/Tooltips"));
    EXPECT_THAT(log, IsEmpty());

    // Everything that can be unlocked is unlocked exactly once.
    std::map<LessonRewardType, std::multiset<int>> ids;
    std::set<std::string> shown; // "ow" sounds different in "snow" and "cow"
    for (auto& reward : start->Curriculum().at(-1)) ids[reward->Type()].insert(reward->id);
    for (auto& so : sequence->ModelSos())
        for (auto& reward : so->rewardDataObjects) {
            ids[reward->Type()].insert(reward->id);
            if (auto video = std::dynamic_pointer_cast<VideoDataObjectSO>(reward.Shared()))
                for (auto letters : Split(video->digraph, '/')) {
                    EXPECT_EQ(GraphemeData::ParseGraphemesFromString(letters).size(), 1u) << video->digraph;
                    EXPECT_TRUE(shown.emplace(letters).second) << letters << " is on two stories";
                }
        }
    auto upTo = [](int count) {
        std::multiset<int> all;
        for (int i = 0; i < count; ++i) all.insert(i);
        return all;
    };
    EXPECT_EQ(ids[LessonRewardType::Letter], upTo(26));
    EXPECT_EQ(ids[LessonRewardType::SoundStory], upTo(int(VideoNameKey::None)));
    EXPECT_EQ(ids[LessonRewardType::GrownupGuide], upTo(int(guideTasks.size())));
    EXPECT_EQ(ids[LessonRewardType::Game], upTo(int(NamesOf(MinigameType()).All().size())));
}

TEST_F(CurriculumTest, EachVisitReadsALessonAfresh) {
    auto first = LessonData::Load("Lessons/Data/Lesson 5"),
         second = LessonData::Load("Lessons/Data/Lesson 5");
    EXPECT_NE(first->tasks[0]->activities[0], second->tasks[0]->activities[0]);
    EXPECT_FALSE(LessonData::Load("Lessons/Data/Lesson 0"));

    // The last page: the child spells "am", with an extra s as a distraction.
    auto& task = *first->tasks.back();
    auto& page = dynamic_cast<ActivityDataSpelling&>(*task.activities.back());
    EXPECT_EQ(page.targetWordGraphemes.size(), 2u);
    EXPECT_EQ(page.distractorGraphemes.size(), 1u);
    using enum SoundFileType;
    EXPECT_THAT(task.requiredSoundFiles, ElementsAre(Word_am_1, SfxCorrect, SfxIncorrect, SfxDing));
    EXPECT_THAT(first->tasks[0]->requiredSoundFiles, IsSupersetOf({Sss, Aaa, Mmm})); // for its hint
}

TEST_F(CurriculumTest, CardsShowTheirWordsWithoutMarks) {
    MakeManager();
    std::ofstream(folder / "ship.xml")
        << R"(<LessonData><Book><ComprehensionMatchWord words="(sh)ip ta*pe^"/></Book></LessonData>)";
    auto lesson = LessonData::Load("ship");
    auto& page = dynamic_cast<ActivityDataComprehensionMatchWord&>(*lesson->tasks[0]->activities[0]);
    EXPECT_THAT(page.words, ElementsAre("ship", "tape"));
}

TEST_F(CurriculumTest, LessonsAreFoundByPlaceNumberAndId) {
    MakeManager();
    auto sequence = Resources::Load<LessonSequenceSO>("lessons");
    for (auto [index, number] : {std::pair(-5, 1), {0, 1}, {3, 4}, {12, 4}})
        EXPECT_EQ(sequence->ConvertLessonIndexToReadableNumber(index), number) << index;
    for (auto [text, index] :
         {std::pair("0", 0), {" 3 ", 2}, {"+4", 3}, {"15", 3}, {"", -1}, {"-", -1}, {"3x", -1}})
        EXPECT_EQ(sequence->ConvertReadableLessonNumberToIndex(std::string(text)), index) << text;
    EXPECT_EQ(sequence->GetIndexOfLesson(12), 2);
    EXPECT_EQ(sequence->GetIndexOfLesson(99), -1);
    EXPECT_EQ(sequence->GetLessonById(-1)->id, 10);
    EXPECT_FALSE(sequence->GetLessonById(99));
    EXPECT_EQ(sequence->GetLessonWhereRewarded(0, LessonRewardType::Letter)->id, 11);
    EXPECT_FALSE(sequence->GetLessonWhereRewarded(0, LessonRewardType::Book));
    for (auto [index, text] : {std::pair(1, "Play"), {5, "Read"}, {-1, "Read"}})
        EXPECT_EQ(sequence->GetLessonSO(2)->GetPostLessonSuggestionInfo(index)->suggestionText, text);
    EXPECT_FALSE(sequence->GetLessonSO(0)->GetPostLessonSuggestionInfo(0));
    EXPECT_TRUE(sequence->IsLastLesson(3));
    EXPECT_FALSE(sequence->AllLessonsComplete(3));
}

TEST_F(CurriculumTest, ManagerKnowsWhatIsUnlockedWhere) {
    auto manager = MakeManager();
    auto keys = [](Asset<UnlockCurriculumSo> table) {
        std::vector<int> all;
        for (auto& [lesson, rewards] : table->Curriculum()) all.push_back(lesson);
        return all;
    };
    EXPECT_THAT(keys(manager->LettersCurriculum()), ElementsAre(0, 1));
    EXPECT_THAT(keys(manager->GrownupGuideCurriculum()), ElementsAre(-1, 1, 2));
    EXPECT_EQ(manager->GrownupGuideCurriculum()->UnlockedRewardCount(0), 2);
    EXPECT_EQ(manager->GetMinigameByName("RACE")->id, 3);
    auto content = manager->GetMinigameContent(MinigameType::PartyTime);
    EXPECT_THAT(keys(content), ElementsAre(-1, 2, 3));
    EXPECT_EQ(content->NextUnlockLessonIndex(1), 3) << "a hidden reward is not announced";
    EXPECT_EQ(manager->GetAllUnlocksForLesson(0).size(), 2u) << "the letter and the game";
    EXPECT_EQ(manager->LessonSequence()->GetLessonSO(3)->suggestedActivitiesInfoList.at(0).soundFileType,
              SoundFileType::M);
    EXPECT_THAT(log, IsEmpty());
    EXPECT_FALSE(manager->GetMinigameContent(MinigameType::SoundBingo));
    EXPECT_THAT(log, ElementsAre("Failed to get minigame content for type: SoundBingo"));

    // A child whose lessons are in a different order.
    auto own = std::make_shared<LessonSequenceSO>();
    auto all = manager->LessonSequence()->ModelSos();
    own->OverwriteLessonSequence({all[0], all[3], all[2]});
    manager->SetNewLessonSequence(own);
    std::vector<int> places;
    for (int i = -1; i <= 4; ++i)
        places.push_back(manager->GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(i));
    EXPECT_THAT(places, ElementsAre(-1, 0, -1, 2, 1, -1));
    EXPECT_EQ(content->NextUnlockLessonIndex(2), -1);
}

TEST_F(CurriculumTest, TutorialsJoinTheLessonThatAChildIsPlacedAt) {
    ConditionalTaskDataPlacementAssessment tutorial;
    tutorial.cases = {{.PlacementIndex = 3, .LessonIndex = 10, .TaskIndex = 2}};
    struct {
        int placement, lesson, completed;
        bool joins;
    } cases[] = {
        {3, 10, -1, true}, {4, 10, -1, false}, {4, 10, 10, true}, {3, 10, 7, false}, {3, 9, 9, false}};
    for (auto& [placement, lesson, completed, joins] : cases)
        EXPECT_EQ(bool(tutorial.GetValidCondition(placement, lesson, completed)), joins)
            << placement << ' ' << lesson << ' ' << completed;
}

TEST_F(CurriculumTest, WhatAChildHasReached) {
    auto manager = MakeManager();
    UserManager& users = Users();
    auto at = [&](int lesson) { users.CurrentChild()->SetCurrentLessonIndex(lesson); };
    at(0);
    EXPECT_EQ(manager->GetCurrentlyAvailableMinigameCount(), 1) << "never none";
    EXPECT_FALSE(manager->LessonSequence()->IsLessonComplete(10));
    at(1);
    EXPECT_TRUE(manager->LessonSequence()->IsLessonComplete(10));
    EXPECT_TRUE(manager->LessonSequence()->IsLessonComplete(99)) << "a lesson that is missing here";

    const auto game = manager->GetMinigameByName("Race");
    at(3);
    EXPECT_FALSE(PrefsUtil::DoesGameHaveNewContentUnlocked(game->id));
    manager->RecordAllGameContentAsNewlyUnlocked(1);
    EXPECT_FALSE(PrefsUtil::DoesGameHaveNewContentUnlocked(game->id)) << "that lesson brings nothing for it";
    manager->RecordAllGameContentAsNewlyUnlocked(2);
    EXPECT_TRUE(PrefsUtil::DoesGameHaveNewContentUnlocked(game->id));

    users.Grownup().children.clear(); // a teacher who hasn't chosen a pupil yet
    EXPECT_FALSE(manager->LessonSequence()->IsLessonComplete(10));
    EXPECT_FALSE(manager->LessonSequence()->IsCurrentLesson(0));
    EXPECT_THROW(users.CurrentChild()->CurrentLessonIndex(), std::exception);
}

TEST_F(CurriculumTest, GamesHaveContentsOfTheirOwn) {
    MakeManager();
    std::ofstream(folder / "stars.xml") << R"(
        <DozuzAvivuRewardSO id="4" rewardType="Word">
            <Buckets><DozuzAvivuBucketSO id="1" Weight="High" Content="sat mat"/></Buckets>
        </DozuzAvivuRewardSO>)";
    auto stars = Resources::Load<DozuzAvivuRewardSO>("stars");
    ASSERT_TRUE(stars && stars->Buckets.size() == 1);
    EXPECT_EQ(stars->minigameType, MinigameType::DozuzAvivu);
    EXPECT_EQ(stars->Buckets[0]->Weight, DozuzAvivuWeightClass::High);
    EXPECT_THAT(stars->Buckets[0]->Content, ElementsAre("sat", "mat"));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(CurriculumTest, EveryPackCanBeShownHeardAndPlayed) {
    UseBuiltContent();
    std::vector<Asset<LessonRewardDataObjectSO>> packs;
    for (auto& so : Resources::Load<LessonSequenceSO>("Data/Curriculum")->ModelSos())
        for (auto& reward : so->rewardDataObjects) {
            if (reward->Type() == LessonRewardType::GameContent) packs.push_back(reward);
            if (auto game = std::dynamic_pointer_cast<MinigameDataObjectSO>(reward.Shared()))
                for (auto& pack : game->startingUnlockedGameContentRewards) packs.push_back(pack);
        }
    auto hasClip = [](const std::string& path) { return Resources::Find(path, ".ogg").has_value(); };
    std::set<int> ids;
    std::set<MinigameType> games;
    for (auto& reward : packs) {
        auto pack = std::static_pointer_cast<GameContentRewardSO>(reward.Shared());
        EXPECT_TRUE(ids.insert(pack->id).second) << pack->name;
        games.insert(pack->minigameType);
        EXPECT_TRUE(pack->LoadRewardSprite()) << pack->rewardIconSpriteName;
        EXPECT_TRUE(hasClip(pack->GetRewardAudioClipResourcePath())) << pack->rewardAudioClipName;
        if (auto building = std::dynamic_pointer_cast<WordBuildRewardSO>(pack))
            for (auto& level : building->levels)
                for (auto& word : level->targetWords) {
                    ASSERT_EQ(word.size(), level->slots.size()) << word;
                    for (size_t i = 0; i < word.size(); ++i)
                        EXPECT_TRUE(level->slots[i].IsAnchored()
                                        ? level->slots[i].anchoredLetter == word[i]
                                        : level->playableLetters.find(word[i]) != std::string::npos)
                            << word;
                    EXPECT_TRUE(hasClip("Sounds/Words/VO_" + word + "_1")) << word;
                    EXPECT_TRUE(hasClip("Sounds/WordDefinitions/" + word + "_definition")) << word;
                }
        if (auto party = std::dynamic_pointer_cast<PartyTimeRewardSO>(pack))
            for (auto& name : party->middlePhonemeNames) {
                auto list = Resources::Load<PhonemeWordListSO>(
                    std::string(PartyTimeRewardSO::MiddleWordListsResourcesPath) + "/" + name);
                ASSERT_TRUE(list) << name;
                EXPECT_GE(list->m_WordList.size(), 4u) << name;
                for (auto& word : list->m_WordList) {
                    EXPECT_TRUE(Resources::Find(word->m_Sprite, ".png") && hasClip(word->m_Audio))
                        << word->m_Word;
                    EXPECT_EQ(word->m_MiddlePhoneme, list->m_PhonemeData) << word->m_Word;
                }
            }
    }
    EXPECT_GE(games.size(), 4u);
    auto alike = Resources::Load<SoundAlikesSO>("Minigames/Sound Alikes");
    EXPECT_TRUE(alike->AreAlike("sea", "see") && !alike->AreAlike("sea", "bee"));
    EXPECT_THAT(log, IsEmpty());
}
