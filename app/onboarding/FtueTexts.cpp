#include "app/onboarding/FtueTexts.h"

#include "app/base/ChildDataHelpers.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtuePageData.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

// An element's value holds its text with the placeholders.
void FtueTexts::Set(const Ref<TextElement>& label, std::string text) { label->value = std::move(text); }

void FtueTexts::FillReply(const Ref<Element>& page, std::string_view replyName, std::string_view answer) {
    const auto texts = Resources::Load<FtueResponsePageDataSO>("Onboarding/Responses");
    const FtueAnswerText* text = texts->GetAnswerText(replyName, answer);
    if (!text) return Log::Error("The reply '{}' has no text for the answer '{}'.", replyName, answer);
    const auto fill = [&page](const char* name, const std::string& part) {
        const auto label = page->Q<Label>(name);
        if (label && !part.empty()) Set(label, part);
    };
    fill("HeaderLabel", text->header);
    fill("DescriptionLabel", text->description);
    fill("TipLabel", text->tip);
    fill("HeaderCopy", text->cardHeader);
    fill("MainCopy", text->cardText);
    fill("FooterCopy", text->cardFooter);
}

void FtueTexts::Personalize(const Ref<Element>& page, const FtueChildModel& answers) {
    for (auto& label : page->QAll<TextElement>()) {
        const bool hasPlaceholders = label->Text().find('{') != std::string::npos;
        // Keeps the text from the layout, since its placeholders are filled in each time the page appears.
        if (!label->value.has_value() && hasPlaceholders) label->value = label->Text();
        const auto* authoredText = std::any_cast<std::string>(&label->value);
        if (authoredText) label->SetText(answers.Personalize(*authoredText));
    }
    for (auto& avatar : page->QAll({}, "child-avatar"))
        avatar->Style().backgroundImage = ChildDataHelpers::GetAvatar(answers.avatarIndex);
}
