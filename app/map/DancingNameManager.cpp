#include "app/map/DancingNameManager.h"

#include "app/map/TappableLetterCharacter.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/device/Language.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/ObjectTemplate.h"

#include <cctype>

COMPONENT(DancingNameManager)

static constexpr float LetterSpacingLowercase = 1.25f, LetterSpacingUppercase = 1.6f, // on each side
    MaxWidth = 18,               // between the middles of the first and last letters
    AnimationTimeOffset = 0.05f; // from one letter to the next, as a share of the dance's animation
static constexpr Color LetterColor = Color::Bytes(253, 215, 130), LimbColor = Color::Bytes(229, 147, 47);

// Some letters look better shifted a little, and others need more or less space.
using Offsets = std::map<char, float>;
static const Offsets CustomPositionOffsets{{'f', -0.15f}, {'k', -0.1f}, {'p', -0.35f},
                                           {'q', 0.5f},   {'r', -0.2f}, {'y', -0.45f},
                                           {'J', -0.3f},  {'F', -0.5f}, {'P', -0.5f}};
static const Offsets CustomKerningOffset{{'i', -0.3f}, {'l', -0.3f}, {'m', 0.3f}, {'w', 0.3f}, {'I', -0.3f},
                                         {'M', 0.5f},  {'O', 0.3f},  {'Q', 0.3f}, {'W', 0.5f}};

// How far the descenders of some letters reach below the baseline.
static const Offsets Tails{{'g', 0.9f}, {'j', 0.9f}, {'p', 0.9f}, {'q', 0.9f}, {'y', 0.9f}};

static float OffsetOf(char letter, const Offsets& offsets) {
    auto found = offsets.find(letter);
    return found == offsets.end() ? 0 : found->second;
}
static bool IsCapital(char letter) { return letter >= 'A' && letter <= 'Z'; }
static float SpaceOnEachSide(char letter) {
    const float spacing = IsCapital(letter) ? LetterSpacingUppercase : LetterSpacingLowercase;
    return spacing + OffsetOf(letter, CustomKerningOffset);
}

std::string DancingNameManager::RemoveSpecialCharacters(const std::string& input) {
    std::string plain;
    for (char32_t letter : Language::CodePoints(Language::SimplifyLatinLetters(input)))
        if (letter == '-' || Language::IsBlank(letter))
            plain += ' ';
        else if (letter < 128 && std::isalpha(int(letter)))
            plain += char(letter);
    return plain;
}

std::vector<float> DancingNameManager::CalculateLetterPositions(const std::string& nameString) {
    if (nameString.empty()) return {};
    if (nameString.size() == 1) return {0}; // a single letter is exactly in the middle, without an offset
    std::vector<float> positions{OffsetOf(nameString[0], CustomPositionOffsets)};
    float distance = 0; // from the first letter
    for (size_t i = 1; i < nameString.size(); ++i) {
        const char letter = nameString[i];
        distance += SpaceOnEachSide(nameString[i - 1]) + SpaceOnEachSide(letter);
        positions.push_back(distance + OffsetOf(letter, CustomPositionOffsets));
    }
    return positions;
}

void DancingNameManager::Started() {
    auto child = Child();
    std::string name(Trim(RemoveSpecialCharacters(child ? child->childsName : "")));
    if (name.empty()) name = "Congrats";
    const std::vector<float> positions = CalculateLetterPositions(name);
    for (size_t i = 0; i < name.size(); ++i) {
        // Each letter is a little ahead of the next one in the dance.
        const float danceStart = float(name.size() - i) * AnimationTimeOffset;
        AddLetter(name[i], positions[i], danceStart);
    }

    const float width = positions.back(); // from the middle of the first letter to that of the last
    const float scale = width > MaxWidth ? MaxWidth / width : 1;
    letterParent->localScale = {scale, scale, 1};
    letterParent->localPosition.x = -scale * width / 2;
}

void DancingNameManager::AddLetter(char letter, float x, float danceStart) {
    const std::string prefix = IsCapital(letter) ? "uc_" : "lc_";
    auto prefab = Resources::Load<ObjectTemplate>("Prefabs/Letters/" + prefix + letter);
    if (!prefab) return; // a space only leaves a gap
    auto object = prefab->Instantiate(letterParent);
    object->localPosition = {x, -OffsetOf(letter, Tails), 0};
    for (auto& part : object->GetAllBelow<Renderer>(Object::Among::All))
        part->GetObject()->layer = letterParent->layer; // some cameras only show certain layers
    // The letters dance at night, when their usual dark limbs would be invisible.
    for (const char* limb : {"Left Arm", "Right Arm", "Left Leg", "Right Leg"})
        object->Find(limb)->GetBelow<SpriteRenderer>()->color = LimbColor;
    if (auto dancer = object->GetBelow<TappableLetterCharacter>()) dancer->Dance(danceStart, LetterColor);
}
