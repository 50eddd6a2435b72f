#include "engine/scene/Scenes.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"
#include "tests/engine/ContentTest.h"

using namespace testing;

namespace {
std::vector<std::string> calls;

// Records every stage of its life, and then does what the test wants.
class Witness : public Script {
public:
    void Fields(Archive& archive) override { archive("friend", other), archive("frames", notesFrames); }
    const Messages& Handlers() const override {
        static const Messages all{{"SingMsg", &Witness::SingMsg}, {"ResetMsg", &Witness::ResetMsg}};
        return all;
    }
    Routine Breathe() {
        while (true) {
            co_await NextFrame();
            calls.push_back("breath");
        }
    }
    using Script::After;
    using Script::Start;

    ::Ref<Witness> other;
    bool notesFrames = false;
    static inline std::map<std::string, std::function<void(Witness&)>> then;

private:
    void Created() override { Note("created"); }
    void Enabled() override { Note("enabled"); }
    void Started() override { Note("started"); }
    void Frame() override {
        if (notesFrames) Note("frame");
    }
    void Disabled() override { Note("disabled"); }
    void Destroyed() override { Note("destroyed"); }
    void SingMsg(int times) { Note("sings " + std::to_string(times)); }
    void ResetMsg() { Note("reset"); }

    void Note(const std::string& what) {
        std::string call = (GetObject() ? GetObject()->name + " " : name + " ") + what;
        if (GetObject()) name = GetObject()->name;
        calls.push_back(call);
        if (auto found = then.find(call); found != then.end()) found->second(*this);
    }
    std::string name;
};
COMPONENT(Witness)

class Doorbell : public Component {
public:
    WiredEvent rung;
    std::vector<Asset<std::string>> songs;
    void Fields(Archive& archive) override { EACH_FIELD(archive, rung, songs); }
};
COMPONENT(Doorbell)

// Tries to add children to its parent while it's being destroyed.
class Testator : public Component {
public:
    ::Ref<Object> parent;

private:
    void Disabled() override { Object::New("late", parent)->Add<Witness>(); }
    void Ended() override {
        for (int i = 0; i < 50; ++i) parent->Add<Witness>();
    }
};

class SceneTest : public ContentTest {
protected:
    SceneTest() {
        calls.clear();
        Witness::then.clear();
        Scenes::SetList({"First", "Second"});
    }
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
};
} // namespace

TEST_F(SceneTest, ScriptsOfASceneAreWokenOneByOneAndThenStarted) {
    Write("Scenes/First.xml", R"(<Scene>
        <Object name="a"><Witness friend="#c" frames="true"/><Object name="b"><Witness/></Object></Object>
        <Object name="asleep" active="false"><Witness/></Object>
        <Object name="c"><Witness enabled="false"/></Object></Scene>)");
    Write("Scenes/Second.xml", "<Scene/>");
    Scenes::Load(0);
    Frames(1);
    EXPECT_THAT(Calls(), ElementsAre("a created", "a enabled", "b created", "b enabled", "c created"));
    Frames(1);
    EXPECT_THAT(Calls(), ElementsAre("a started", "b started", "a frame"));
    EXPECT_EQ(Scenes::FindObject("a")->Get<Witness>()->other->GetObject()->name, "c");
    EXPECT_FALSE(Scenes::FindObject("asleep"));
    Scenes::Find<Witness>(Object::Among::All)->notesFrames = false;
    for (auto& witness : Scenes::FindAll<Witness>(Object::Among::All))
        if (witness->GetObject()->name == "asleep") {
            witness->GetObject()->SetActive(true);
            EXPECT_THAT(Calls(), ElementsAre("asleep created", "asleep enabled"));
            witness->GetObject()->SetActive(false);
            witness->GetObject()->SetActive(true);
            EXPECT_THAT(Calls(), ElementsAre("asleep disabled", "asleep enabled"));
        }
    SceneLoad load = Scenes::Load("Second");
    Frames(1);
    EXPECT_EQ(Scenes::ActiveIndex(), 1);
    EXPECT_THAT(Calls(), ElementsAre("asleep started", "a disabled", "b disabled", "asleep disabled",
                                     "a destroyed", "b destroyed", "asleep destroyed", "c destroyed"));
    EXPECT_TRUE(load.IsDone());
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(SceneTest, ASceneThatCantBeReadIsReported) {
    Write("Scenes/First.xml", "");
    std::vector<std::string> failed;
    const HandlerId listener = Scenes::LoadFailed.Add([&](auto& name) { failed.push_back(name); });
    const SceneLoad first = Scenes::Load("First"), second = Scenes::Load("Second");
    Frames(1);
    Scenes::LoadFailed.Remove(listener);
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    EXPECT_THAT(failed, ElementsAre("First", "Second"));
}

TEST_F(SceneTest, ALoadThatIsHeldBackWaitsForItsCaller) {
    Write("Scenes/First.xml", "<Scene/>");
    Write("Scenes/Second.xml", "<Scene/>");
    SceneLoad first = Scenes::Load("First");
    first.HoldBack();
    SceneLoad second = Scenes::Load("Second");
    Frames(3);
    EXPECT_GE(first.Progress(), 0.9f);
    EXPECT_FALSE(first.IsDone() || second.IsDone());
    first.HoldBack(false);
    Frames(1);
    EXPECT_EQ(Scenes::Active()->name, "First");
    Frames(1);
    EXPECT_EQ(Scenes::Active()->name, "Second");
    Scenes::Load("First").HoldBack(); // the SceneLoad is gone without releasing it
    Frames(1);
    EXPECT_EQ(Scenes::Active()->name, "First");
}

TEST_F(SceneTest, EventsAreWiredToMethodsByName) {
    Write("Scenes/First.xml", R"xml(<Scene>
        <Object name="Door"><Doorbell rung="#Old Dog.SingMsg(3) #cat.ResetMsg #cat.SingMsg('7')"/></Object>
        <Object name="Old Dog"><Witness/></Object><Object name="cat"><Witness/></Object>
        <Object name="Gate"><Doorbell rung="#cat.SingMsg(loud)"/></Object></Scene>)xml");
    Scenes::Load(0);
    Frames(1);
    EXPECT_THAT(log, ElementsAre(HasSubstr("'loud' isn't a number")));
    Calls();
    const auto bell = Scenes::Find<Doorbell>();
    bell->rung.Add([] { calls.push_back("by code"); });
    bell->rung();
    EXPECT_THAT(Calls(), ElementsAre("Old Dog sings 3", "cat reset", "cat sings 7", "by code"));
    bell->rung.Clear();
    Scenes::FindObject("cat")->Destroy();
    bell->rung();
    EXPECT_THAT(Calls(), ElementsAre("cat disabled", "Old Dog sings 3"));
}

TEST_F(SceneTest, ACopyIsAsItsOriginalIsNowAndRefersToItsOwnParts) {
    Write("Scenes/First.xml", R"xml(<Scene>
        <Object name="House">
            <Doorbell rung="#Dog.SingMsg(3) #Neighbour.SingMsg('7')"/>
            <Object name="Dog"><Witness friend="#Neighbour"/></Object>
            <Object name="Cat" active="false"><Witness friend="#Dog"/></Object>
        </Object>
        <Object name="Neighbour"><Witness/></Object></Scene>)xml");
    Scenes::Load(0);
    Frames(1);
    const auto house = Scenes::FindObject("House");
    const auto song = std::make_shared<std::string>("made while the app runs");
    house->Get<Doorbell>()->songs = {nullptr, song};
    house->Child(0)->name = "Old Dog";
    house->localPosition = {3, 4, 0};

    const auto copy = house->Copy(Object::New("Street"));
    house->Destroy();
    Frames(1);
    Calls();
    copy->Get<Doorbell>()->rung();
    EXPECT_THAT(Calls(), ElementsAre("Old Dog sings 3", "Neighbour sings 7"));
    EXPECT_THAT(copy->Get<Doorbell>()->songs, ElementsAre(Asset<std::string>(), Asset<std::string>(song)));
    EXPECT_EQ(copy->localPosition, Vector3(3, 4, 0));
    EXPECT_FALSE(copy->Child(1)->IsActive());
    EXPECT_EQ(copy->Child(0)->Get<Witness>()->other->GetObject()->name, "Neighbour");
    EXPECT_EQ(copy->Child(1)->Get<Witness>()->other->GetObject(), copy->Child(0));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(SceneTest, CallbacksMayCreateSwitchOffAndDestroyAnythingThemselvesIncluded) {
    auto parent = Object::New("parent");
    auto add = [&](const char* name) { return Object::New(name, parent)->Add<Witness>(); };
    Witness::then["first started"] = [&](Witness& self) { self.GetObject()->Destroy(); };
    Witness::then["second started"] = [&](Witness&) { add("late"); };
    Witness::then["third started"] = [&](Witness& self) {
        self.GetObject()->SetActive(false);
        self.GetObject()->SetActive(true);
    };
    Witness::then["fourth enabled"] = [&](Witness&) { parent->Destroy(); };
    ::Ref<Witness> first = add("first");
    add("second"), add("third");
    Calls();
    Frames(1);
    EXPECT_THAT(Calls(), ElementsAre("first started", "first disabled", "second started", "late created",
                                     "late enabled", "third started", "third disabled", "third enabled",
                                     "first destroyed"));
    EXPECT_FALSE(first);
    EXPECT_EQ(parent->ChildCount(), 3u);
    add("fourth");
    EXPECT_FALSE(parent) << "at once";
    Frames(2);
    EXPECT_EQ(Calls().back(), "fourth destroyed");
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(SceneTest, ScriptsMayMakeObjectsWhileTheirSceneGoes) {
    Write("Scenes/First.xml", "<Scene><Object name='a'><Witness/></Object></Scene>");
    Write("Scenes/Second.xml", "<Scene>\n<Object>\n</Scene>");
    Witness::then["a destroyed"] = [](Witness&) { Object::New("late")->Add<Witness>(); };
    Scenes::Load(0);
    Scenes::Load(0);
    Frames(2);
    EXPECT_THAT(Calls(), ElementsAre("a created", "a enabled", "a started", "a disabled", "a destroyed",
                                     "late created", "late enabled", "late disabled", "late destroyed",
                                     "a created", "a enabled"));
    Scenes::Load(1);
    Frames(1);
    EXPECT_THAT(log, ElementsAre("Scenes/Second.xml:2: <Object> isn't closed")) << "the old scene stays";
    EXPECT_EQ(Scenes::ActiveIndex(), 0);
}

TEST_F(SceneTest, ObjectsThatComeAgainAsTheyGoDoNotHoldUpTheFrame) {
    Write("Scenes/First.xml", "<Scene><Object name='echo'><Witness/></Object></Scene>");
    Witness::then["echo destroyed"] = [](Witness&) {
        auto echo = Object::New("echo");
        echo->Add<Witness>();
        echo->Destroy();
    };
    Scenes::Load(0);
    Scenes::Load(0);
    Frames(2);
    EXPECT_EQ(Scenes::Loaded().size(), 1u);
}

TEST_F(SceneTest, WhatIsBeingDestroyedTakesNothingMoreIn) {
    auto parent = Object::New("parent");
    for (int i = 0; i < 3; ++i) Object::New("child", parent)->Add<Testator>()->parent = parent;
    parent->Destroy();
    EXPECT_FALSE(parent);
    Frames(2);
    EXPECT_THAT(Calls(), IsEmpty()) << "nobody wakes in there any more";
    EXPECT_THAT(log,
                ElementsAre("There is no Object here", "There is no Object here", "There is no Object here"));
}

TEST_F(SceneTest, RoutinesAndDelayedCallsEndWhenTheirObjectIsSwitchedOff) {
    auto witness = Object::New("w")->Add<Witness>();
    witness->Start(witness->Breathe());
    witness->After(0.1, [] { calls.push_back("called"); });
    auto undone = witness->After(0.05, [] { calls.push_back("undone"); });
    undone.Stop();
    Frames(2);
    EXPECT_THAT(Calls(), ElementsAre("w created", "w enabled", "w started", "breath", "breath"));
    witness->GetObject()->SetActive(false);
    Frames(10);
    EXPECT_THAT(Calls(), ElementsAre("w disabled"));
    witness->Start(witness->Breathe());
    EXPECT_THAT(log, ElementsAre(HasSubstr("'w', which is not active")));
}

TEST_F(SceneTest, TemplatesAreCopiedWithReferencesIntoTheCopy) {
    Write("Pair.xml",
          "<Object name='pair'><Witness friend='#twin'/><Object name='twin'><Witness/></Object></Object>");
    auto pair = Resources::Load<ObjectTemplate>("Pair");
    auto one = pair->Instantiate(Vector3(1, 2)), two = pair->Instantiate(one);
    EXPECT_NE(one->Get<Witness>()->other, two->Get<Witness>()->other);
    EXPECT_EQ(two->Get<Witness>()->other->GetObject()->Parent(), two);
    EXPECT_EQ(two->Position(), Vector3(1, 2));
    EXPECT_TRUE(pair->Prototype().Get<Witness>());
    Calls();

    one->Send("SingMsg", 3, Object::Reach::Below);
    two->Send("ResetMsg", 3);
    two->Send("nothing");
    two->Send("nothing", {}, Object::Reach::Self, true);
    EXPECT_THAT(Calls(),
                ElementsAre("pair sings 3", "twin sings 3", "pair sings 3", "twin sings 3", "pair reset"));
    EXPECT_EQ(log.size(), 1u);

    log.clear();
    Write("Egg.xml", "<Object name='hen'>\n<Object template='Egg' name='egg'/></Object>");
    EXPECT_TRUE(Resources::Load<ObjectTemplate>("Egg")->Instantiate()->Find("egg"));
    EXPECT_THAT(log, ElementsAre("Egg.xml:2: the template 'Egg' contains itself"));
}

TEST_F(SceneTest, ACopyOfATemplateChangesItsPartsAndAddsOthers) {
    Write("Button.xml", "<Object name='button' tag='round'><Doorbell rung='#label.SingMsg(1)'/>"
                        "<Object name='label' tag='plain'><Witness/></Object></Object>");
    Write("Row.xml",
          "<Object name='row'><Witness friend='#no/label'/>"
          "<Object name='yes' template='Button'/>"
          "<Object name='no' template='Button'><Doorbell rung='#row.SingMsg(2)'/>"
          "<Object name='label' tag='bold'><Witness friend='#yes/label'/><Object name='dot'/></Object>"
          "<Object name='frame'/></Object>"
          "<Object name='both' template='Button'><Doorbell rung='#row.SingMsg(3)'/>"
          "<Doorbell rung='#row.SingMsg(4)'/></Object></Object>");
    const auto row = Resources::Load<ObjectTemplate>("Row")->Instantiate();
    const auto yes = row->Child(0), no = row->Child(1);
    EXPECT_EQ(no->tag, "round");
    ASSERT_EQ(no->ChildCount(), 2u);
    EXPECT_EQ(no->Child(0)->tag, "bold");
    EXPECT_TRUE(no->Child(0)->Find("dot"));
    EXPECT_EQ(no->Child(0)->GetAll<Witness>().size(), 1u);
    EXPECT_EQ(no->Child(0)->Get<Witness>()->other->GetObject(), yes->Child(0));
    EXPECT_EQ(row->Get<Witness>()->other->GetObject(), no->Child(0));
    EXPECT_EQ(yes->Child(0)->tag, "plain");

    Calls();
    yes->Get<Doorbell>()->rung();
    no->Get<Doorbell>()->rung();
    EXPECT_THAT(Calls(), ElementsAre("label sings 1", "row sings 2"));
    for (auto& doorbell : row->Child(2)->GetAll<Doorbell>()) doorbell->rung();
    EXPECT_THAT(Calls(), ElementsAre("row sings 3", "row sings 4")) << "the first is the template's own";
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(SceneTest, PlacesInTheWorld) {
    auto turned = Object::New("turned"), child = Object::New("child", turned);
    turned->localPosition = {10, 0};
    turned->SetLocalRotation(90);
    turned->localScale = {2, 2, 1};
    child->localPosition = {1, 0};
    EXPECT_NEAR((child->Position() - Vector3(10, 2)).Length(), 0, 1e-5);
    child->SetParent({}, Object::Keep::World);
    EXPECT_NEAR((child->localPosition - Vector3(10, 2)).Length(), 0, 1e-5);
    EXPECT_EQ(child->LocalRotation(), 90);
    EXPECT_EQ(child->localScale.x, 2);
    child->SetParent(turned, Object::Keep::World);
    EXPECT_NEAR((child->localPosition - Vector3(1, 0)).Length(), 0, 1e-5);
    turned->SetLocalRotation(-90);
    EXPECT_EQ(turned->LocalRotation(), 270);
}

TEST_F(SceneTest, DepthAndRotationHoldUnderScaledAndMirroredParents) {
    auto parent = Object::New("parent"), child = Object::New("child", parent);
    parent->localPosition = {0, 0, 1};
    parent->localScale = {-2, 2, 4};
    parent->SetLocalRotation(20);
    child->SetPosition({3, 4, 9});
    EXPECT_EQ(child->localPosition.z, 2);
    EXPECT_EQ(child->Position().z, 9);
    child->SetRotation(30);
    EXPECT_FLOAT_EQ(child->Rotation(), 30);
    Vector2 up = child->Up();
    EXPECT_NEAR(std::atan2(-up.x, up.y) * 180 / std::numbers::pi, 30, 1e-3);
    child->SetParent({}, Object::Keep::World);
    EXPECT_FLOAT_EQ(child->LocalRotation(), 30);
}
