// Textbox: a few lines for the one who reads along: text, grey text and buttons that sound.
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

    // --- What it says. To say something else, clear it first. ---

    void BuildTextbox(const std::string& markup);
    void BuildTextbox(const TextboxData& text);
    void BuildTextboxGraphemeMarkup(const std::string& markup); // the letters without their marks
    void Add(const Ref<Element>& element) { container->Add(element); }
    void Clear();

    // Fills a container with a row for each line. Outside of a text box all text is grey, and buttons have a
    // ground of their own.
    static std::vector<Held<UIView>> AddTextAndSoundButtons(const TextboxData& text,
                                                            const Ref<Element>& container,
                                                            bool outsideTextbox = false);
    static constexpr const char* InitialHintText = "Hint: ";
    static std::string AsHint(const std::string& text); // begins so, also if its author has left that out
    // The same as AddTextAndSoundButtons, for a hint below a page.
    static std::vector<Held<UIView>> AddHint(TextboxData hint, const Ref<Element>& container);

    // --- How it looks ---

    void SetExtraPadding(bool on) { TopElement->SetClass("textbox--extra-padding", on); }
    void SetIconHidden(bool on) { TopElement->SetClass("textbox--no-icon", on); }
    void SetMediumText(bool on) { TopElement->SetClass("textbox--medium-text", on); }
    void SetLargeText(bool on) { TopElement->SetClass("textbox--large-text", on); }
    void SetHugeText(bool on) { TopElement->SetClass("textbox--huge-text", on); }
    void SetEnormousText(bool on) { TopElement->SetClass("textbox--enormous-text", on); }
    void SetHideBackground(bool on) { TopElement->SetClass("textbox--hide-background", on); }
    void SetBestFit(bool on) { TopElement->SetClass("textbox--best-fit", on); }

    void SetFontSize(float points); // of all text, not of buttons
    // The largest of the sizes at which each of the texts fits across, and so many lines of it into the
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
