// Textbox: a few lines for the grown-up who reads along, with normal text, gray text and sound buttons.
//
//     auto box = Make<Textbox>(page->Q("Textbox"));
//     box->BuildTextbox("Say [mmm] with {child}. [[Softly!]]");
#pragma once

#include "app/media/TextboxData.h"
#include "app/qvui/UIView.h"

class Label;

class Textbox : public UIView {
public:
    using UIView::UIView;
    static Held<Textbox> Instantiate(bool hideOnAwake = false);

    // --- Text. Call Clear before replacing it ---

    void BuildTextbox(const std::string& markup);
    void BuildTextbox(const TextboxData& text);
    // For the markup of GraphemeData, which isn't shown: "(sh)ip" becomes "ship".
    void BuildTextboxGraphemeMarkup(const std::string& markup);
    void Add(const Ref<Element>& element) { container->Add(element); }
    void Clear();

    // Adds a row to the container for each line. Outside a text box, all text is gray and buttons have their
    // own background.
    static std::vector<Held<UIView>> AddTextAndSoundButtons(const TextboxData& text,
                                                            const Ref<Element>& container,
                                                            bool outsideTextbox = false);
    static constexpr const char* InitialHintText = "Hint: ";
    static std::string AsHint(const std::string& text); // adds InitialHintText if it's missing
    // Like AddTextAndSoundButtons, but for a hint below a page.
    static std::vector<Held<UIView>> AddHint(TextboxData hint, const Ref<Element>& container);

    // --- Appearance ---

    void SetExtraPadding(bool on) { TopElement->SetClass("textbox--extra-padding", on); }
    void SetIconHidden(bool on) { TopElement->SetClass("textbox--no-icon", on); }
    void SetMediumText(bool on) { TopElement->SetClass("textbox--medium-text", on); }
    void SetLargeText(bool on) { TopElement->SetClass("textbox--large-text", on); }
    void SetHugeText(bool on) { TopElement->SetClass("textbox--huge-text", on); }
    void SetEnormousText(bool on) { TopElement->SetClass("textbox--enormous-text", on); }
    void SetHideBackground(bool on) { TopElement->SetClass("textbox--hide-background", on); }
    void SetBestFit(bool on) { TopElement->SetClass("textbox--best-fit", on); }

    void SetFontSize(float points); // for all text, but not for buttons
    // The largest of these sizes at which every text fits the width, and maxLinesInOnePage lines fit the
    // height.
    int GetLargestSizeThatFits(const std::vector<std::string>& textPossibilities, std::vector<int> fontSizes,
                               float maxHeight, int maxLinesInOnePage) const;

    Ref<Label> GetFirstLabelWithCharacter(std::string_view character) const;
    std::vector<std::string> GetAllLabelTexts() const;

protected:
    void SetVisualElements() override { container = TopElement->Q("ElementContainer"); }

private:
    Ref<Element> container;
    std::vector<Held<UIView>> childViews;
};
