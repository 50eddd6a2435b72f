// DancingNameManager: spells a child's name with the letters that live on the map, and makes them dance.
#pragma once

#include "engine/scene/Script.h"

class DancingNameManager : public Script {
public:
    // Reduces a name to what the map's letters can spell: no accents or punctuation, and spaces for hyphens.
    static std::string RemoveSpecialCharacters(const std::string& input);
    // Where each letter's middle goes, before the name is scaled. The first is at 0 or, if that looks better,
    // near it.
    static std::vector<float> CalculateLetterPositions(const std::string& nameString);

    void Fields(Archive& archive) override { EACH_FIELD(archive, letterParent); }

private:
    void Started() override;
    void AddLetter(char letter, float x, float danceStart);

    Ref<Object> letterParent;
};
