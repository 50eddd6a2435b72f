#include "app/teachers/TeacherAdminCarouselController.h"

#include "app/qvui/events/TeacherAdminEvents.h"

using Events = TeacherAdminEvents;

void TeacherAdminCarouselController::InstantiateViews() {
    carousel = RootElement->Q("Carousel")->Q("CarouselItemContainer");
    classes = Make<TeacherAdminClasses>(carousel->Q("CarouselItemClasses"));
    students = Make<TeacherAdminStudents>(carousel->Q("CarouselItemStudents"));
    Events::ChildrenFetched.Add(*this, [this](const auto& fetched) { HandleChildrenFetched(fetched); });
    Events::ChildUpdated.Add(*this, [this](const TeacherChild& child) {
        std::ranges::replace_if(
            lists.children, [&](const TeacherChild& known) { return known.userId == child.userId; }, child);
    });
    Events::SectionSelected.Add(*this, [this](int sectionId) { HandleSectionSelected(sectionId); });
    Events::BackButtonPressed.Add(*this, [this] { HandleBackButtonPressed(); });
}

void TeacherAdminCarouselController::HandleChildrenFetched(const TeacherGetChildrenResponse& fetched) {
    lists = fetched;
    classes->ShowClasses(lists);
    if (currentSlideIndex == ClassesSlide) return;
    const bool hadStudents = students->HasStudents();
    students->ShowSection(lists, students->SectionId());
    if (hadStudents && !students->HasStudents()) ShowSlide(ClassesSlide); // all have left the class
}

void TeacherAdminCarouselController::HandleSectionSelected(int sectionId) {
    students->ShowSection(lists, sectionId);
    ShowSlide(StudentsSlide);
}

void TeacherAdminCarouselController::HandleBackButtonPressed() {
    if (currentSlideIndex == ClassesSlide) return Events::BackButtonPressedOnFirstSlide();
    ShowSlide(ClassesSlide);
}

void TeacherAdminCarouselController::ShowSlide(int index) {
    currentSlideIndex = index;
    carousel->SetClass("carousel--1", index == StudentsSlide);
}
