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
    MaxWidth = 18, // between the middles of the first and last letters
    AnimationTimeOffset = 0.05f;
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

static float Find(const Offsets& offsets, char letter) {
    auto found = offsets.find(letter);
    return found == offsets.end() ? 0 : found->second;
}
static bool IsCapital(char letter) { return letter >= 'A' && letter <= 'Z'; }
static float RoomBeside(char letter) {
    return (IsCapital(letter) ? LetterSpacingUppercase : LetterSpacingLowercase) +
           Find(CustomKerningOffset, letter);
}

std::string DancingNameManager::RemoveSpecialCharacters(const std::string& input) {
    std::string plain;
    for (char32_t letter : Language::CodePoints(Language::InLatinLetters(input)))
        if (letter == '-' || Language::IsBlank(letter))
            plain += ' ';
        else if (letter < 128 && std::isalpha(int(letter)))
            plain += char(letter);
    return plain;
}

std::vector<float> DancingNameManager::CalculateLetterPositions(const std::string& nameString) {
    if (nameString.size() < 2) return std::vector<float>(nameString.size());
    std::vector<float> positions{Find(CustomPositionOffsets, nameString[0])};
    float place = 0;
    for (size_t i = 1; i < nameString.size(); ++i) {
        place += RoomBeside(nameString[i - 1]) + RoomBeside(nameString[i]);
        positions.push_back(place + Find(CustomPositionOffsets, nameString[i]));
    }
    return positions;
}

void DancingNameManager::Started() {
    auto child = Child();
    std::string name(Trim(RemoveSpecialCharacters(child ? child->childsName : "")));
    if (name.empty()) name = "Congrats";
    const std::vector<float> positions = CalculateLetterPositions(name);
    for (size_t i = 0; i < name.size(); ++i)
        AddLetter(name[i], positions[i], float(name.size() - i) * AnimationTimeOffset);

    const float width = positions.back(), scale = width > MaxWidth ? MaxWidth / width : 1;
    letterParent->localScale = {scale, scale, 1};
    letterParent->localPosition.x = -scale * width / 2;
}

void DancingNameManager::AddLetter(char letter, float place, float danceTime) {
    auto prefab = Resources::Load<ObjectTemplate>(std::string("Prefabs/Letters/") +
                                                  (IsCapital(letter) ? "uc_" : "lc_") + letter);
    if (!prefab) return; // a space
    auto object = prefab->Instantiate(letterParent);
    object->localPosition = {place, -Find(Tails, letter), 0};
    for (auto& part : object->GetAllBelow<Renderer>(Object::Among::All))
        part->GetObject()->layer = letterParent->layer; // the layer that the party's camera sees
    // They dance at night, when dark limbs would be invisible.
    for (const char* limb : {"Left Arm", "Right Arm", "Left Leg", "Right Leg"})
        object->Find(limb)->GetBelow<SpriteRenderer>()->color = LimbColor;
    if (auto dancer = object->GetBelow<TappableLetterCharacter>()) dancer->Dance(danceTime, LetterColor);
}
