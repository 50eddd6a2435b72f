#include "app/teachers/TeacherAdminLists.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/Website.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/StyleClassConsts.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "engine/device/Device.h"
#include "engine/device/Language.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/draw/TextLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/ListView.h"

#include <algorithm>

using Events = TeacherAdminEvents;

// Wraps or shrinks a long text instead of cutting it off, since two names may differ only at the end.
static void FitToParent(const Ref<Label>& label) {
    static constexpr float MinFontSize = 10;
    const auto parent = label->Parent();
    const Rect box = parent->ContentBox();
    TextStyle style{.size = parent->Resolved().text.fontSize,
                    .bold = label->Resolved().text.weight == FontWeight::Bold};
    const auto fits = [&] {
        TextLayout text;
        text.Set(label->Text(), style);
        const Vector2 needed = text.Measure(box.width);
        return needed.x <= box.width && needed.y <= box.height;
    };
    while (style.size > MinFontSize && !fits()) --style.size;
    label->Style().fontSize = style.size;
}

static Held<Element> MakeRow(const char* layout) {
    const Held<Element> row = Resources::Load<LayoutTemplate>(layout)->Instantiate();
    for (auto& labelParent : row->QAll({}, "list-item__room")) {
        const auto label = labelParent->Q<Label>();
        labelParent->On<GeometryChanged>({}, [label](GeometryChanged&) { FitToParent(label); });
    }
    return row;
}

static void SetText(Element& row, const char* name, const std::string& text) {
    const auto label = row.Q<Label>(name);
    label->SetText(Literal(text));
    // In a new row, MakeRow's handler fits the text as soon as the row has been laid out.
    const bool isLaidOut = label->Parent()->ContentBox().width > 0;
    if (isLaidOut) FitToParent(label);
}

static std::string LessonOf(const TeacherChild& child) {
    return "Lesson " + std::to_string(LessonDataManager::LessonNumber(child.currentLessonIndex));
}

// --- Classes ---

void TeacherAdminClasses::SetVisualElements() {
    list = TopElement->Q<ListView>("SectionList");
    list->SetRows([] { return MakeRow("Layouts/TeacherAdmin/ListItemClass"); },
                  [this](Element& row, size_t index) { Fill(row, rows[index]); });
    TopElement->Q("EmptyState")->SetDisplayed(false);
}

void TeacherAdminClasses::RegisterButtonCallbacks() {
    list->RowSelected.Add(*this, [this](size_t index) { Select(index); });
    TopElement->Q<Button>("AddStudentsButton")->Clicked.Add(*this, [] {
        Device::I().OpenUrl(Website::TeacherClasses);
    });
}

void TeacherAdminClasses::ShowClasses(const TeacherGetChildrenResponse& lists) {
    const bool isEmpty = lists.sections.empty() || lists.children.empty();
    TopElement->Q("EmptyState")->SetDisplayed(isEmpty);
    list->SetDisplayed(!isEmpty);
    if (isEmpty) return;

    rows = {ActiveChildRow(lists), {.headerText = "CLASSES"}};
    for (auto& section : lists.sections) rows.push_back({.teacherSection = section});
    rows.emplace_back(); // leaves space at the end
    list->SetCount(rows.size());
}

TeacherAdminClasses::SectionListData
TeacherAdminClasses::ActiveChildRow(const TeacherGetChildrenResponse& lists) const {
    if (!lists.activeChild) return {.noActiveStudentSpacer = true};
    const auto section =
        std::ranges::find(lists.sections, lists.activeChild->sectionId, &TeacherSection::sectionId);
    return {.activeChild = lists.activeChild,
            .activeClass = section != lists.sections.end() ? section->sectionName : ""};
}

void TeacherAdminClasses::Select(size_t index) {
    list->ClearSelection();
    const SectionListData& row = rows[index];
    if (row.teacherSection) Events::SectionSelected(row.teacherSection->sectionId);
}

void TeacherAdminClasses::Fill(Element& row, const SectionListData& data) {
    row.Q("ListItemHorizon")->SetDisplayed(!data.headerText.empty());
    row.Q("ListItemChildLarge")->SetDisplayed(data.activeChild.has_value());
    row.Q("ListItemGetStarted")->SetDisplayed(data.noActiveStudentSpacer);
    row.Q("ListItemClass")->SetDisplayed(data.teacherSection.has_value());
    SetText(row, "HeaderLabel", data.headerText);
    if (data.teacherSection) SetText(row, "ClassLabel", data.teacherSection->sectionName);
    if (!data.activeChild) return;
    const TeacherChild& child = *data.activeChild;
    SetText(row, "ActiveChildNameLabel", child.childsName);
    const bool hasLesson = child.currentLessonIndex != -1;
    const std::string lesson = hasLesson ? LessonOf(child) : "";
    const char* separator = data.activeClass.empty() || lesson.empty() ? "" : ", ";
    SetText(row, "ActiveClassLabel", data.activeClass + separator + lesson);
    row.Q("AvatarImage")->Style().backgroundImage = ChildDataHelpers::GetAvatar(child.avatarNumber);
}

// --- Pupils ---

void TeacherAdminStudents::SetVisualElements() {
    list = TopElement->Q<ListView>("SectionList");
    list->SetRows([this] { return MakeStudentRow(); },
                  [this](Element& row, size_t index) {
                      row.value = index;
                      Fill(row, rows[index]);
                  });
}

void TeacherAdminStudents::RegisterButtonCallbacks() {
    list->RowSelected.Add(*this, [this](size_t index) { Select(index); });
}

Held<Element> TeacherAdminStudents::MakeStudentRow() {
    const Held<Element> row = MakeRow("Layouts/TeacherAdmin/ListItemChild");
    const auto avatar = row->Q("Avatar");
    // Without this, the list would take a tap on the avatar for a tap on the row.
    avatar->On<PointerUp>(*this, [](PointerUp& event) { event.Stop(); });
    avatar->On<Click>(*this, [this, rowElement = Ref<Element>(row)](Click&) {
        // The list reuses the element for other rows. Its value is the index of the row that it shows now.
        const size_t index = std::any_cast<size_t>(rowElement->value);
        if (const auto& child = rows[index].teacherChild) Events::EditAvatarSelected(*child);
    });
    return row;
}

void TeacherAdminStudents::ShowSection(const TeacherGetChildrenResponse& lists, int sectionId) {
    if (sectionId != currentSectionId) {
        currentSectionId = sectionId;
        list->SetOffset({});
    }
    const auto section = std::ranges::find(lists.sections, sectionId, &TeacherSection::sectionId);
    const std::string name = section != lists.sections.end() ? section->sectionName : "";
    rows = {{.headerText = name.empty() ? "CLASS" : Language::UpperName(name)}};
    for (auto& child : lists.children) {
        if (child.sectionId != sectionId) continue;
        const bool isActive = lists.activeChild && lists.activeChild->childsId == child.childsId;
        rows.push_back({.teacherChild = child, .isActive = isActive});
    }
    hasStudents = rows.size() > 1; // the first row is the header
    rows.emplace_back();           // leaves space at the end
    list->SetCount(rows.size());
}

void TeacherAdminStudents::Select(size_t index) {
    list->ClearSelection();
    if (const auto child = rows[index].teacherChild) Events::ChildSelected(*child);
}

void TeacherAdminStudents::Fill(Element& row, const ChildListData& data) {
    const auto& child = data.teacherChild;
    row.Q("ListItemHorizon")->SetDisplayed(!data.headerText.empty());
    row.Q("ListItemChild")->SetDisplayed(child.has_value());
    SetText(row, "HeaderLabel", data.headerText);
    if (!child) return;
    SetText(row, "ChildName", child->childsName);
    row.Q<Label>("ChildLesson")->SetText(LessonOf(*child));
    row.Q("AvatarImage")->Style().backgroundImage = ChildDataHelpers::GetAvatar(child->avatarNumber);
    row.Q("LabelContainer")->SetClass(StyleClassConsts::ListItemButtonActive, data.isActive);
}
