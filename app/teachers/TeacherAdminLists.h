// The teacher admin's two lists. They report taps on rows and avatars through TeacherAdminEvents.
#pragma once

#include "app/qvui/CarouselItem.h"
#include "app/user/MemberRecords.h"

class ListView;

// The current child, and all classes.
class TeacherAdminClasses : public CarouselItem {
public:
    using CarouselItem::CarouselItem;
    void ShowClasses(const TeacherGetChildrenResponse& lists);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    // A row: a class, a header, the active child, or a prompt asking who is reading today. An empty row
    // leaves space below the last class.
    struct SectionListData {
        std::optional<TeacherSection> teacherSection;
        std::string headerText = {};
        std::optional<TeacherChild> activeChild = {};
        std::string activeClass = {};       // the name of the active child's class
        bool noActiveStudentSpacer = false; // asks who is reading today
    };
    SectionListData ActiveChildRow(const TeacherGetChildrenResponse& lists) const;
    void Select(size_t index);
    static void Fill(Element& row, const SectionListData& data);

    Ref<ListView> list;
    std::vector<SectionListData> rows;
};

// The pupils of one class.
class TeacherAdminStudents : public CarouselItem {
public:
    using CarouselItem::CarouselItem;
    void ShowSection(const TeacherGetChildrenResponse& lists, int sectionId);
    int SectionId() const { return currentSectionId; }
    bool HasStudents() const { return hasStudents; }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    // A pupil or a header. An empty row leaves space below the last pupil.
    struct ChildListData {
        std::optional<TeacherChild> teacherChild;
        std::string headerText = {};
        bool isActive = false;
    };
    void Select(size_t index);
    Held<Element> MakeStudentRow();
    static void Fill(Element& row, const ChildListData& data);

    Ref<ListView> list;
    std::vector<ChildListData> rows;
    int currentSectionId = -1;
    bool hasStudents = false;
};
