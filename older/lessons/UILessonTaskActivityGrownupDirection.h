// The instructions of a page for the grown-up. In the texts, [mmm] is a sound to tap, and [[what only the
// grown-up reads]] is pale.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

// Lines of words and sounds below an object that arranges them in a column.
struct LinesWithSounds {
    Ref<Object> lines;
    Color color, paleColor;
    float fontSize = 84;
    CanvasAlign align = CanvasAlign::MiddleCenter;
    FIELDS(lines, color, paleColor, fontSize, align)

    void Fill(const std::string& text) const; // in place of what was there
};

// A speech bubble with the grown-up's words, and an instruction above it.
class UILessonTaskActivityGrownupDirection : public Script {
public:
    void Setup(const std::string& activityText, const std::string& instructionalText = {},
               bool reverseLayout = false); // reversed: the instruction comes below
    void MakeBasicText();                   // without a bubble
    void ResizeToFit();                     // the bubble, to its longest line

    void Fields(Archive& archive) override;

private:
    void LateFrame() override;

    Ref<CanvasText> instructionsText;
    Ref<CanvasImage> speechBubbleObj;
    Ref<Object> speechBubbleQuoteObj; // the sign in it
    LinesWithSounds speechBubbleText;
    float room = 0; // that the bubble was last made for
};

// A line that helps if the child is stuck.
class UILessonTaskActivityHint : public Script {
public:
    void Setup(const std::string& activityHintText);

    void Fields(Archive& archive) override;

private:
    std::string hintPrefix = "Hint: ";
    LinesWithSounds hintText;
};
