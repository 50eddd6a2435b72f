// ChildNamePopulator: inserts the current child's name and pronouns into a text on a canvas.
#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class ChildNamePopulator : public Script {
public:
    // {child}, {child's}, {child-subjPronoun} and so on, {get/s}, {is/are}, {/s}
    static void PopulateText(const Ref<CanvasText>& label);
    void PopulateText(); // starts from the original text again
    static std::vector<int> GetAllIndexesOfChar(const std::string& s, char targetChar);

    void Fields(Archive& archive) override { EACH_FIELD(archive, autoPopulate); }

private:
    void Enabled() override;

    bool autoPopulate = true;
    std::optional<std::string> initialText;
};

// Fills in {childname} once.
class InsertChildnameText : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, text); }

private:
    void Created() override;

    Ref<CanvasText> text;
};
