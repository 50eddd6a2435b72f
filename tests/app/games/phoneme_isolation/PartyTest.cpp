#include "app/curriculum/LessonDataManager.h"
#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"
#include "app/user/UserManager.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/ContentTest.h"

#include <fmt/core.h>

#include <set>

using namespace testing;

namespace {

class PartyTest : public ContentTest {
protected:
    // Makes the given number of words that begin with a sound: M0, M1, ...
    static Asset<PhonemeWordListSO> Begin(Phoneme phoneme, int words, std::vector<Phoneme> similar = {}) {
        auto sound = std::make_shared<PhonemeSO>();
        sound->m_Phoneme = phoneme;
        for (Phoneme other : similar) {
            auto alike = std::make_shared<PhonemeSO>();
            alike->m_Phoneme = other;
            sound->m_SimilarBeginningPhonemes.push_back(alike);
        }
        auto list = std::make_shared<PhonemeWordListSO>();
        list->m_PhonemeData = sound;
        for (int i = 0; i < words; ++i) {
            auto word = std::make_shared<WordSO>();
            word->m_Word = fmt::format("{}{}", EnumName(phoneme), i);
            word->m_BeginningPhoneme = sound;
            list->m_WordList.push_back(word);
        }
        return list;
    }
    void BeginWith(PhonemeWords::Lists lists) {
        words.Begin(PhonemePosition::Beginning, std::move(lists));
        words.InitializePhoneme();
    }

    // With the content that families get.
    ::Ref<PhonemeIsolationGameManager> OpenParty() {
        Files::SetDataFolder(folder);
        UseBuiltContent();
        Users().Grownup().children = {std::make_shared<ChildModel>()};
        Scenes::Load("PartyTime");
        Seconds(1);
        return Scenes::Find<PhonemeIsolationGameManager>();
    }

    PhonemeWords words;
};

TEST_F(PartyTest, EveryThirdOrFourthGiftIsRightAndNoOtherSoundsLikeIt) {
    BeginWith({Begin(Phoneme::M, 5, {Phoneme::N}), Begin(Phoneme::N, 5), Begin(Phoneme::S, 5),
               Begin(Phoneme::T, 5)});
    while (words.CurrentPhoneme()->m_Phoneme != Phoneme::M) words.InitializePhoneme();
    int wrong = -1; // wrong gifts since the last right one; the first right one takes one more
    for (int i = 0; i < 200; ++i) {
        const Phoneme phoneme = words.NextWord({})->m_BeginningPhoneme->m_Phoneme;
        EXPECT_NE(phoneme, Phoneme::N);
        if (phoneme == Phoneme::M) EXPECT_THAT(std::exchange(wrong, -1), AllOf(Ge(2), Le(3)));
        ++wrong;
    }
    EXPECT_LE(wrong, 3) << "no right one comes any more";
}

TEST_F(PartyTest, AWordIsOnOneGiftAtATime) {
    BeginWith({Begin(Phoneme::M, 4)}); // with only one sound, all gifts are right
    PhonemeWords::Words onBelt;
    std::set<std::string> seen;
    for (int i = 0; i < 4; ++i) {
        onBelt.push_back(words.NextWord(onBelt));
        seen.insert(onBelt.back()->m_Word);
    }
    EXPECT_EQ(seen.size(), 4u);
    EXPECT_FALSE(words.NextWord(onBelt));
    words.RemoveCorrectWord(*onBelt[0]); // now in the box, so it won't come again
    onBelt.erase(onBelt.begin());
    EXPECT_FALSE(words.NextWord(onBelt));
    const auto missed = onBelt.back();
    onBelt.pop_back();
    EXPECT_EQ(words.NextWord(onBelt), missed);
}

TEST_F(PartyTest, EachSoundIsAskedForBeforeOneComesAgain) {
    BeginWith({Begin(Phoneme::M, 4), Begin(Phoneme::S, 4), Begin(Phoneme::T, 4), Begin(Phoneme::R, 4)});
    for (int round = 0; round < 5; ++round) {
        std::set<Phoneme> asked;
        for (int i = 0; i < 4; ++i, words.InitializePhoneme())
            asked.insert(words.CurrentPhoneme()->m_Phoneme);
        EXPECT_EQ(asked.size(), 4u);
    }
}

TEST_F(PartyTest, OnlyReachedSoundsWithEnoughWordsAreAskedFor) {
    auto write = [&](const std::string& name, int count) {
        std::string list;
        for (int i = 0; i < count; ++i) list += "<WordSO/>";
        Write("Minigames/Party Time Word Lists/" + name + ".xml",
              "<PhonemeWordListSO><m_WordList>" + list + "</m_WordList></PhonemeWordListSO>");
    };
    write("Beginning Sounds/M", 4);
    write("Beginning Sounds/S", 3);
    write("Ending Sounds/T", 9);
    Write("start.xml", "<PartyTimeRewardSO beginningPhonemeNames='M S'/>");
    Write("party.xml", "<MinigameDataObjectSO minigameType='PartyTime'><startingUnlockedGameContentRewards>"
                       "<Reward>start</Reward></startingUnlockedGameContentRewards></MinigameDataObjectSO>");
    Write("lessons.xml", "<LessonSequenceSO><LessonSO id='1' game='party'/><LessonSO id='2'>"
                         "<PartyTimeRewardSO endingPhonemeNames='T'/></LessonSO></LessonSequenceSO>");
    Write("nothing.xml", "<UnlockCurriculumSo/>");
    Write("manager.xml", "<Object><LessonDataManager defaultLessonSequence='lessons' "
                         "startingUnlockedRewardsCurriculum='nothing'/></Object>");
    Resources::Load<ObjectTemplate>("manager")->Instantiate();

    const auto reached = PhonemeWords::UnlockedLists(PhonemePosition::Beginning);
    ASSERT_EQ(reached.size(), 1u);
    EXPECT_EQ(reached[0]->name, "M");
    EXPECT_THAT(PhonemeWords::UnlockedLists(PhonemePosition::End), IsEmpty()); // so the End card is locked
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(PartyTest, TheBeltMovesOnceNeitherAPauseNorAVoiceStopsIt) {
    Write("belt.xml", "<Object><ConveyorBelt/><Animator/></Object>");
    const auto belt = Resources::Load<ObjectTemplate>("belt")->Instantiate()->Get<ConveyorBelt>();
    belt->Rotate();
    EXPECT_TRUE(belt->IsMoving());
    belt->AbruptStop(2);
    Seconds(1);
    belt->SetPausedForNarration(true);
    Seconds(2);
    EXPECT_FALSE(belt->IsMoving());
    belt->AbruptStop(2);
    belt->SetPausedForNarration(false);
    EXPECT_FALSE(belt->IsMoving());
    Seconds(2.1);
    EXPECT_TRUE(belt->IsMoving());
}

TEST_F(PartyTest, AGiftStaysInTheHandWhileTheHostSpeaks) {
    const auto party = OpenParty();
    Scenes::FindObject("Beginning Card")->Get<CanvasButton>()->Clicked();
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        ::Ref<Gift> gift;
        for (int i = 0; !gift && i < 60 * 60; ++i, Frames(1))
            for (auto& each : Scenes::FindAll<Gift>())
                if (each->IsInReach() && each->GetObject()->Position().x > 5) gift = each;
        ASSERT_TRUE(gift) << "one that has just come from the right, and isn't below the box yet";
        Clock::SetSteppedRate(rate);
        const auto height = [&] { return gift->GetObject()->Position().y; };
        const Vector2 place = Camera::Main()->WorldToScreen(gift->GetObject()->Position().Flat());
        const float onBelt = height();
        Input::AddFingerEvent(0, PointerPhase::Down, place);
        Frames(1);
        Input::AddFingerEvent(0, PointerPhase::Move, place + Vector2{0, 150});
        Seconds(0.5);
        const float held = height();
        ASSERT_GT(held, onBelt + 1);
        Scenes::Find<UISoundButton>()->OnButtonClicked();
        Seconds(1);
        ASSERT_TRUE(party->IsNarrating());
        EXPECT_NEAR(height(), held, 0.1);
        Input::AddFingerEvent(0, PointerPhase::Up, place + Vector2{0, 150});
        Seconds(1);
        EXPECT_NEAR(height(), onBelt, 0.5);
        while (!party->IsConveyorBeltMoving()) Frames(1);
        Frames(2);
        EXPECT_TRUE(gift->IsInReach()) << "it rides on with the others";
    }
}

// The end of a party with three boxes, two of which are opened at the same time.
TEST_F(PartyTest, TheLastBoxCanBeOpenedAsAHandComesToShowIt) {
    const auto party = OpenParty();
    const auto presentation = party->Presentation();
    presentation->GetObject()->Parent()->SetActive(true);

    std::vector<::Ref<GiftBox>> boxes;
    Routine show;
    const auto begin = [&] {
        boxes.clear();
        for (int i = 0; i < 3; ++i) {
            const auto box = Resources::Load<ObjectTemplate>("Minigames/Party Time/Gift Box")->Instantiate();
            boxes.push_back(box->Get<GiftBox>());
            boxes.back()->Initialize(3, Color::White(), nullptr, party);
        }
        presentation->Initialize("Pig");
        show = presentation->Show(boxes);
        show.Start();
        for (int i : {0, 1}) boxes[size_t(i)]->OnGiftBoxTapped();
    };
    begin();
    const auto hand = boxes.back()->GetObject()->Find("Hand");
    const auto lid = boxes.front()->GetObject()->Find("Lid");
    int frames = 30;
    Frames(frames);
    EXPECT_EQ(lid->LocalRotation(), 0) << "the box is still flying in";
    for (; !hand->IsActiveSelf() && frames < 1000; ++frames) Frames(1);
    Seconds(10); // the box opens on its own
    ASSERT_TRUE(show.IsDone());

    begin();
    Frames(frames - 1);
    boxes.back()->OnGiftBoxTapped();
    Seconds(5);
    EXPECT_TRUE(show.IsDone());
}

} // namespace
