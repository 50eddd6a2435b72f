#include "engine/physics/Collider.h"
#include "older/game_parts/CannonCharacter.h"
#include "older/game_parts/WordSigns.h"
#include "tests/engine/canvas/CanvasPage.h"

using testing::ElementsAre;

namespace {

// Records the messages it receives.
class Notebook : public Script {
public:
    std::vector<std::string> notes;
    const Messages& Handlers() const override {
        static const Messages all{{"LaunchMsg", &Notebook::Launch}, {"CannonFiredMsg", &Notebook::Fired}};
        return all;
    }

private:
    void Launch(Vector2 velocity) {
        notes.push_back("flies at " + std::to_string(int(velocity.Length() + 0.5f)));
    }
    void Fired(int times) { notes.push_back("fired " + std::to_string(times)); }
};
COMPONENT(Notebook)

class OlderGamesTest : public CanvasPage {};

TEST_F(OlderGamesTest, ACannonFiresWhenAFingerOnItIsLifted) {
    Open(
        R"(<Object><Notebook/><Object name="Cannon"><CircleCollider radius="1"/><SoundSource/><CannonCharacter launcherObj="#Cannon"/>
        </Object></Object>)");
    const auto notes = page->Get<Notebook>();
    const auto cannon = Find("Cannon")->Get<CannonCharacter>();
    for (int bucket : {0, 2}) {
        cannon->Setup(page, page, bucket);
        Touch({{20, 20}});   // next to the cannon
        Touch({{200, 100}}); // on the cannon
        Touch({{200, 100}}); // has no effect, since the cannon has already fired
    }
    EXPECT_THAT(notes->notes, ElementsAre("flies at 29", "fired 1", "flies at 33", "fired 1"));
}

TEST_F(OlderGamesTest, ASignHidesItsWordBehindDashes) {
    Open(
        R"(<Object><Canvas/><Object name="Sign"><WordBuildSign signObj="#Sign" signHighlightObj="#Light" blankLettersText="#Blanks"
        wordText="#Word"/><Object name="Light"/><Object name="Blanks"><CanvasText/></Object><Object name="Word"><CanvasText/></Object>
        </Object></Object>)");
    const auto sign = Find("Sign")->Get<WordBuildSign>();
    sign->SetSignWord("cat");
    EXPECT_EQ(Find("Blanks")->Get<CanvasText>()->text, "---");
    EXPECT_FALSE(Find("Word")->IsActive());
    EXPECT_TRUE(sign->ContainsPortionOfWord("ca") && sign->ContainsPortionOfWord("at"));
    EXPECT_FALSE(sign->ContainsPortionOfWord("a"));
    sign->RevealWord();
    EXPECT_TRUE(Find("Word")->IsActive());
    EXPECT_FALSE(Find("Blanks")->IsActive());
    sign->SetSignWord("café");
    EXPECT_EQ(Find("Blanks")->Get<CanvasText>()->text, "----");
}

} // namespace
