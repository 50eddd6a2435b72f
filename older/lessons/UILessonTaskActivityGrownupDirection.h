// A page's instructions for the grown-up. In the texts, [mmm] is a sound to tap, and [[text that only the
// grown-up reads]] is pale.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

struct TypedTextboxSubstring;

// Lines of words and sounds, below an object that arranges them in a column.
struct LinesWithSounds {
    Ref<Object> lines;
    Color color, paleColor;
    float fontSize = 84;
    CanvasAlign align = CanvasAlign::MiddleCenter;
    FIELDS(lines, color, paleColor, fontSize, align)

    void Fill(const std::string& text) const; // replaces the old contents

private:
    // Without a space in between, the part's first word stays together with the previous part.
    void AddWords(const TypedTextboxSubstring& part, const Ref<Object>& line, bool followsSpace) const;
};

// A speech bubble with what the grown-up should say, below an instruction.
class UILessonTaskActivityGrownupDirection : public Script {
public:
    void Setup(const std::string& activityText, const std::string& instructionalText = {},
               bool reverseLayout = false); // if reversed, the instruction is at the bottom
    void MakeBasicText();                   // shows the text without a bubble
    void ResizeToFit();                     // resizes the bubble to fit its longest line

    void Fields(Archive& archive) override;

private:
    void LateFrame() override;

    Ref<CanvasText> instructionsText;
    Ref<CanvasImage> speechBubbleObj;
    Ref<Object> speechBubbleQuoteObj; // the icon inside the bubble
    LinesWithSounds speechBubbleText;
    float availableWidth = 0; // when the bubble was last resized, or 0 if its text is new
};

// A line that helps when the child is stuck.
class UILessonTaskActivityHint : public Script {
public:
    void Setup(const std::string& activityHintText);

    void Fields(Archive& archive) override;

private:
    std::string hintPrefix = "Hint: ";
    LinesWithSounds hintText;
};
