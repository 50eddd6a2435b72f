#include "older/lessons/LessonActivityInfo.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/TooltipTextSO.h"

void LessonActivityInfo::Fields(Archive& archive) {
    archive("title", titleText);
    for (auto& [name, text] :
         {std::pair("say", &parentPrompt), {"hint", &hintPrompt}, {"instructions", &grownupInstructions}}) {
        archive(name, *text);
        *text = Replace(*text, " / ", "\n");
    }
    static const FieldNames names("isSystemModeled, isBasicText, template, onlyShowInterstialModalOnce, "
                                  "interstialCompleteModal, tooltips, showTooltipDismissPrompt, "
                                  "tooltipDismissButtonPosition, tooltip");
    archive.Each(names, IsSystemModeled, IsBasicText, activityTemplate, onlyShowInterstialModalOnce,
                 InterstialCompleteModal, Tooltips, ShowTooltipsDismissPrompt, TooltipDismissButtonPosition,
                 tooltipType);

    using enum TooltipType;
    static const std::map<TooltipType, std::vector<std::string>> parts{
        {SayThisPartOutLoud, {"Speech Bubble"}},
        {KeepInMind, {"Sound Button"}},
        {YouSayChildAnswers, {"Speech Bubble", "Hint"}},
        {OnlySpokenOutLoud, {"Speech Bubble"}},
        {GrownupDoesThis, {"Speech Bubble"}}};
    if (const auto found = parts.find(tooltipType); found != parts.end())
        Tooltips = TooltipsAt(found->second);
}

std::vector<TooltipInfo> LessonActivityInfo::TooltipsAt(const std::vector<std::string>& parts) const {
    const auto& all = Resources::Load<TooltipTextSO>("Data/Tooltips")->tooltipPairs;
    const auto texts = std::ranges::find(all, tooltipType, &TooltipTextPair::type);
    std::vector<TooltipInfo> tooltips;
    for (size_t i = 0; texts != all.end() && i < std::min(parts.size(), texts->text.size()); ++i) {
        // Bubbles are above the part they explain, unless that's at the upper edge. For sliders, they're
        // above the letters over the handle and extend to the right, since the handle starts on the left.
        const bool isBelow = parts[i] == "Speech Bubble";
        const Vector2 edge{0.5f, isBelow ? 0.f : parts[i] == "Slider" ? 1.9f : 1.f};
        tooltips.push_back({{{0, isBelow ? -50.f : 50.f}, edge, edge},
                            parts[i],
                            texts->text[i],
                            isBelow ? TooltipOrientation::UpsideDownLeft : TooltipOrientation::Left});
    }
    return tooltips;
}

Asset<ObjectTemplate> LessonActivityInfo::GetActivityTemplate() const {
    return activityTemplate ? activityTemplate
                            : Resources::Load<ObjectTemplate>("UI/LessonActivity_" + GetActivityName());
}

bool LessonActivityInfo::ShouldShowInterstitialComplete() const {
    return !onlyShowInterstialModalOnce || !PrefsUtil::HasActivityBeenViewed(GetActivityName());
}
