#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

#include "app/media/TextboxData.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "older/lessons/UISoundButtonGrapheme.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonTaskActivityGrownupDirection)
COMPONENT(UILessonTaskActivityHint)

// Moves the last word or sound of a line into a row, so that a period, for example, can follow closely.
// Returns the row.
static Ref<Object> WrapLastPart(const Ref<Object>& line) {
    const Ref<Object> lastPart = line->Child(line->ChildCount() - 1);
    const Ref<Object> rowObject = Object::New("Together", line);
    const auto row = rowObject->Add<CanvasRow>();
    row->align = CanvasAlign::MiddleLeft;
    row->spacing = 8; // much narrower than the space between words
    lastPart->SetParent(rowObject, Object::Keep::Local);
    return rowObject;
}

void LinesWithSounds::Fill(const std::string& text) const {
    lines->DestroyChildren();
    TextboxData parsed = TextboxData::ParseSoundButtonsAndGreyText(text);
    if (const ChildHandle child = Users().CurrentChild())
        parsed = parsed.InsertChildData(child->childsName, child->childsGender);
    for (auto& parts : parsed.Lines) {
        const Ref<Object> line = Object::New("Line", lines);
        line->Add<CanvasItem>();
        const auto flow = line->Add<CanvasFlow>();
        flow->spacing = {fontSize * 0.28f, 0};
        flow->align = align;
        flow->isBalanced = true;
        bool followsSpace = true; // or starts the line
        for (auto& part : parts) {
            if (part.TextType == TextboxSubstringType::Button)
                UISoundButtonGrapheme::Add(part.SoundFileType, line);
            else
                AddWords(part, line, followsSpace);
            followsSpace = part.Text.ends_with(' ');
        }
    }
}

void LinesWithSounds::AddWords(const TypedTextboxSubstring& part, const Ref<Object>& line,
                               bool followsSpace) const {
    bool isJoined = !followsSpace && !part.Text.starts_with(' ');
    for (std::string_view word : Words(part.Text)) {
        const Ref<Object> parent = isJoined ? WrapLastPart(line) : line;
        isJoined = false; // only the first word can belong to the previous part
        const auto wordText = Object::New("Word", parent)->Add<CanvasText>();
        wordText->text = word;
        wordText->style.size = fontSize;
        wordText->color = part.TextType == TextboxSubstringType::Grey ? paleColor : color;
    }
}

void UILessonTaskActivityGrownupDirection::Fields(Archive& archive) {
    EACH_FIELD(archive, instructionsText, speechBubbleObj, speechBubbleQuoteObj, speechBubbleText);
}

void UILessonTaskActivityGrownupDirection::Setup(const std::string& activityText,
                                                 const std::string& instructionalText, bool reverseLayout) {
    if (const auto column = GetObject()->Get<CanvasColumn>()) column->isReversed = reverseLayout;
    UIHelpers::Show(instructionsText, !instructionalText.empty());
    if (instructionsText) instructionsText->text = instructionalText;
    UIHelpers::Show(speechBubbleObj, !activityText.empty());
    if (!activityText.empty()) speechBubbleText.Fill(activityText);
    availableWidth = 0; // makes LateFrame fit the bubble to its new text
}

void UILessonTaskActivityGrownupDirection::LateFrame() {
    if (!GetObject()->Get<CanvasRect>()) return; // The surrounding page hasn't been laid out yet.
    const float width = CanvasRect::BoundsOf(*GetObject()->Parent()).width;
    if (availableWidth == width) return;
    availableWidth = width;
    ResizeToFit();
}

void UILessonTaskActivityGrownupDirection::ResizeToFit() {
    const auto lines = speechBubbleText.lines->GetAllBelow<CanvasFlow>();
    for (auto& line : lines) line->GetObject()->Get<CanvasItem>()->preferredSize.x = CanvasItem::FromContent;
    GetObject()->Get<CanvasRect>()->LayOutNow();
    for (auto& line : lines)
        line->GetObject()->Get<CanvasItem>()->preferredSize.x = std::ceil(line->LongestRow());
}

void UILessonTaskActivityGrownupDirection::MakeBasicText() {
    speechBubbleObj->SetEnabled(false);
    UIHelpers::Show(speechBubbleQuoteObj, false);
}

void UILessonTaskActivityHint::Fields(Archive& archive) { EACH_FIELD(archive, hintPrefix, hintText); }

void UILessonTaskActivityHint::Setup(const std::string& activityHintText) {
    GetObject()->SetActive(!activityHintText.empty());
    if (!activityHintText.empty()) hintText.Fill(hintPrefix + activityHintText);
}
