#include "older/widgets/ChildNamePopulator.h"

#include "app/base/ChildDataHelpers.h"
#include "app/user/UserManager.h"

COMPONENT(ChildNamePopulator)
COMPONENT(InsertChildnameText)

// Replaces any text as long as there's no name to insert, even one that doesn't mention the child.
static constexpr const char* TextWithoutName = "Productive struggle is a good thing!";

static std::string WithChildData(const std::string& text) {
    if (text.empty()) return text;
    const ChildHandle child = Users().CurrentChild();
    if (!child || child->childsName.empty()) return TextWithoutName;
    return ChildDataHelpers::InsertChildData(text, child->childsName, child->childsGender);
}

void ChildNamePopulator::PopulateText(const Ref<CanvasText>& label) {
    label->text = WithChildData(label->text);
}

void ChildNamePopulator::PopulateText() {
    auto label = GetObject()->Get<CanvasText>();
    if (!initialText) initialText = label->text;
    label->text = WithChildData(*initialText);
}

std::vector<int> ChildNamePopulator::GetAllIndexesOfChar(const std::string& s, char targetChar) {
    std::vector<int> indexes;
    for (size_t i = 0; i < s.size(); ++i)
        if (s[i] == targetChar) indexes.push_back(int(i));
    return indexes;
}

void ChildNamePopulator::Enabled() {
    if (autoPopulate) PopulateText();
}

void InsertChildnameText::Created() {
    if (Users().CurrentChild()) text->text = WithChildData(text->text);
}
