// DancingNameManager: spells a child's name with the letters that live on the map, and lets them dance.
#pragma once

#include "engine/scene/Script.h"

class DancingNameManager : public Script {
public:
    // The name as the map's letters can spell it: without accents and signs, a blank for each hyphen.
    static std::string RemoveSpecialCharacters(const std::string& input);
    // Each letter's place from the first one on, in world units.
    static std::vector<float> CalculateLetterPositions(const std::string& nameString);

    void Fields(Archive& archive) override { EACH_FIELD(archive, letterParent); }

private:
    void Started() override;
    void AddLetter(char letter, float place, float danceTime);

    Ref<Object> letterParent;
};
