#include "older/lessons/LessonActivityInfo.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/TooltipTextSO.h"

// Authors write " / " between two lines.
static void LinesField(Archive& archive, const char* name, std::string& text) {
    archive(name, text);
    text = Replace(text, " / ", "\n");
}

void LessonActivityInfo::Fields(Archive& archive) {
    archive("title", titleText);
    LinesField(archive, "say", parentPrompt);
    LinesField(archive, "hint", hintPrompt);
    LinesField(archive, "instructions", grownupInstructions);
    static const FieldNames names("isSystemModeled, isBasicText, template, onlyShowInterstialModalOnce, "
                                  "interstialCompleteModal, tooltips, showTooltipDismissPrompt, "
                                  "tooltipDismissButtonPosition, tooltip");
    archive.Each(names, IsSystemModeled, IsBasicText, activityTemplate, onlyShowInterstialModalOnce,
                 InterstialCompleteModal, Tooltips, ShowTooltipsDismissPrompt, TooltipDismissButtonPosition,
                 tooltipType);

    // Tooltips of these types always explain the same parts. They replace any tooltips that the page lists.
    using enum TooltipType;
    static const std::map<TooltipType, std::vector<std::string>> explainedParts{
        {SayThisPartOutLoud, {"Speech Bubble"}},
        {KeepInMind, {"Sound Button"}},
        {YouSayChildAnswers, {"Speech Bubble", "Hint"}},
        {OnlySpokenOutLoud, {"Speech Bubble"}},
        {GrownupDoesThis, {"Speech Bubble"}}};
    if (const auto found = explainedParts.find(tooltipType); found != explainedParts.end())
        Tooltips = TooltipsAt(found->second);
}

// A tooltip is above the part it explains. Only the speech bubble has its tooltip below, since the bubble is
// at the top of the page.
static TooltipInfo TooltipAt(const std::string& part, const std::string& text) {
    if (part == "Speech Bubble") {
        const Vector2 lowerEdge{0.5f, 0};
        return {.position = {.anchoredPosition = {0, -50}, .anchorsMin = lowerEdge, .anchorsMax = lowerEdge},
                .parentName = part,
                .tooltipText = text,
                .orientation = TooltipOrientation::UpsideDownLeft};
    }
    // The tooltip of a slider is above the letters over its handle.
    const Vector2 upperEdge{0.5f, part == "Slider" ? 1.9f : 1.f};
    return {.position = {.anchoredPosition = {0, 50}, .anchorsMin = upperEdge, .anchorsMax = upperEdge},
            .parentName = part,
            .tooltipText = text,
            .orientation = TooltipOrientation::Left};
}

std::vector<TooltipInfo> LessonActivityInfo::TooltipsAt(const std::vector<std::string>& parts) const {
    const auto& pairs = Resources::Load<TooltipTextSO>("Data/Tooltips")->tooltipPairs;
    const auto pair = std::ranges::find(pairs, tooltipType, &TooltipTextPair::type);
    if (pair == pairs.end()) return {};
    std::vector<TooltipInfo> tooltips;
    for (size_t i = 0; i < std::min(parts.size(), pair->text.size()); ++i)
        tooltips.push_back(TooltipAt(parts[i], pair->text[i]));
    return tooltips;
}

Asset<ObjectTemplate> LessonActivityInfo::GetActivityTemplate() const {
    return activityTemplate ? activityTemplate
                            : Resources::Load<ObjectTemplate>("UI/LessonActivity_" + GetActivityName());
}

bool LessonActivityInfo::ShouldShowInterstitialComplete() const {
    return !onlyShowInterstialModalOnce || !PrefsUtil::HasActivityBeenViewed(GetActivityName());
}
