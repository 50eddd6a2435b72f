#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

#include "app/media/TextboxData.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/lessons/UISoundButtonGrapheme.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonTaskActivityGrownupDirection)
COMPONENT(UILessonTaskActivityHint)

// For text that follows without a space, such as a period.
static Ref<Object> RowWith(const Ref<Object>& before) {
    const Ref<Object> row = Object::New("Together", before->Parent());
    const auto line = row->Add<CanvasRow>();
    line->align = CanvasAlign::MiddleLeft;
    line->spacing = 8;
    before->SetParent(row, Object::Keep::Local);
    return row;
}

void LinesWithSounds::Fill(const std::string& text) const {
    lines->DestroyChildren();
    TextboxData parsed = TextboxData::ParseSoundButtonsAndGreyText(text);
    if (const ChildHandle child = Users().CurrentChild())
        parsed = parsed.InsertChildData(child->childsName, child->childsGender);
    for (auto& line : parsed.Lines) {
        const Ref<Object> row = Object::New("Line", lines);
        row->Add<CanvasItem>();
        const auto flow = row->Add<CanvasFlow>();
        flow->spacing = {fontSize * 0.28f, 0};
        flow->align = align;
        flow->isBalanced = true;
        bool endsWithBlank = true;
        for (auto& part : line) {
            const bool followsBlank = std::exchange(endsWithBlank, part.Text.ends_with(' '));
            if (part.TextType == TextboxSubstringType::Button) {
                Resources::Load<ObjectTemplate>("UI/Lessons/Sound Button")
                    ->Instantiate(row)
                    ->Get<UISoundButtonGrapheme>()
                    ->Setup(part.SoundFileType);
                continue;
            }
            bool isJoined = !followsBlank && !part.Text.starts_with(' ');
            for (std::string_view word : Words(part.Text)) {
                const Ref<Object> place =
                    std::exchange(isJoined, false) ? RowWith(row->Child(row->ChildCount() - 1)) : row;
                const auto piece = Object::New("Word", place)->Add<CanvasText>();
                piece->text = word;
                piece->style.size = fontSize;
                piece->color = part.TextType == TextboxSubstringType::Grey ? paleColor : color;
            }
        }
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
    room = 0;
}

void UILessonTaskActivityGrownupDirection::LateFrame() {
    if (!GetObject()->Get<CanvasRect>()) return; // The surrounding page hasn't been laid out yet.
    const float now = CanvasRect::BoundsOf(*GetObject()->Parent()).width;
    if (std::exchange(room, now) != now) ResizeToFit();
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
