#include "app/onboarding/FtueTexts.h"

#include "app/base/ChildDataHelpers.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtuePageData.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

// An element's value holds its text with the placeholders.
void FtueTexts::Set(const Ref<TextElement>& label, std::string text) { label->value = std::move(text); }

void FtueTexts::Answer(const Ref<Element>& page, std::string_view reply, std::string_view answer) {
    const auto texts = Resources::Load<FtueResponsePageDataSO>("Onboarding/Responses");
    const FtueAnswerText* text = texts->GetAnswerText(reply, answer);
    if (!text) return Log::Error("The reply '{}' has no text for the answer '{}'.", reply, answer);
    for (auto& [name, part] : {std::pair("HeaderLabel", &text->header),
                               {"DescriptionLabel", &text->description},
                               {"TipLabel", &text->tip},
                               {"HeaderCopy", &text->cardHeader},
                               {"MainCopy", &text->cardText},
                               {"FooterCopy", &text->cardFooter}})
        if (const auto label = page->Q<Label>(name); label && !part->empty()) Set(label, *part);
}

void FtueTexts::Personalize(const Ref<Element>& page, const FtueChildModel& family) {
    for (auto& label : page->QAll<TextElement>()) {
        if (!label->value.has_value() && label->Text().find('{') != std::string::npos)
            Set(label, label->Text());
        if (auto* text = std::any_cast<std::string>(&label->value)) label->SetText(family.Personalize(*text));
    }
    for (auto& avatar : page->QAll({}, "child-avatar"))
        avatar->Style().backgroundImage = ChildDataHelpers::GetAvatar(family.avatarIndex);
}
