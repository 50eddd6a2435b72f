// Parts used in older games: level cards, signs with words, and characters. The `play` step 'older-games'
// shows them.

#include "engine/base/Log.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactHandler.h"
#include "older/game_parts/CannonCharacter.h"
#include "older/game_parts/GameManager.h"
#include "older/game_parts/IsolatingSoundCharacter.h"
#include "older/game_parts/WordSigns.h"
#include "tests/gallery/Exhibit.h"

#include <fmt/core.h>

namespace {

class LevelTeller : public GameManager {
public:
    void LoadLevel(int levelNumber) override { label->text = fmt::format("Level {}", levelNumber); }
    void Fields(Archive& archive) override { EACH_FIELD(archive, label); }

private:
    Ref<CanvasText> label;
};
COMPONENT(LevelTeller)

// Fills in the signs' words, and compares the chosen word with the hidden one.
class Chooser : public Script {
public:
    const Messages& Handlers() const override {
        static const Messages all{{"WordChoiceMadeMsg", &Chooser::Compare}};
        return all;
    }
    void Fields(Archive& archive) override { EACH_FIELD(archive, sign); }

private:
    void Started() override {
        sign->SetSignWord("sun");
        const char* words[] = {"sat", "sun", "run"};
        auto signs = GetObject()->GetAllBelow<WordSelectionButton>();
        for (size_t i = 0; i < signs.size(); ++i) signs[i]->SetWord(GetObject(), words[i]);
    }
    void Compare(const std::string& word) {
        if (sign->CompareWord(word))
            sign->RevealWord();
        else
            sign->ToggleHighlightSign(sign->ContainsPortionOfWord(word.substr(1)));
    }
    Ref<WordBuildSign> sign;
};
COMPONENT(Chooser)

// Reloads the cannon for the next bucket after each shot.
class Gunner : public Script {
public:
    const Messages& Handlers() const override {
        static const Messages all{{"CannonFiredMsg", &Gunner::Reload}};
        return all;
    }
    void Fields(Archive& archive) override { EACH_FIELD(archive, cannon, ball); }

private:
    void Started() override { Load(); }
    void Reload() {
        After(2, [this] { Load(); });
    }
    void Load() {
        ball->velocity = {};
        ball->gravityScale = 0;
        cannon->Setup(GetObject(), ball->GetObject(), shots % 3);
        ++shots;
    }
    Ref<CannonCharacter> cannon;
    Ref<Body> ball;
    int shots = 0;
};
COMPONENT(Gunner)

class Launched : public Script {
public:
    const Messages& Handlers() const override {
        static const Messages all{{"LaunchMsg", &Launched::Fly}};
        return all;
    }

private:
    void Fly(Vector2 velocity) {
        auto body = GetObject()->Get<Body>();
        body->gravityScale = 5;
        body->velocity = velocity;
    }
};
COMPONENT(Launched)

// Grows when the ball falls into it.
class Bucket : public Script, public ContactHandler {
    void TriggerEntered(const Contact& with) override {
        if (!with.object->Get<Launched>()) return;
        GetObject()->localScale = {1.5f, 1.5f, 1};
        Log::Info("The {} bucket has caught the ball", GetObject()->name);
    }
};
COMPONENT(Bucket)

class Introduced : public Script {
    void Started() override {
        auto word = GetObject()->Get<IsolatingSoundCharacter>();
        word->SetupAfterSpawn(GetObject(), 's');
        word->RevealMsg();
    }
};
COMPONENT(Introduced)

std::string Show(App&, PlayWords& words) {
    Exhibit::ShowPart("older/play/OlderGames.xml", words.Word("levels, signs, characters or fair"));
    return "";
}

const PlaySteps steps{
    {"older-games", "NAME - shows levels, signs, characters or fair from older games, in place of the scene",
     &Show},
};

} // namespace
