#include "app/teachers/TeacherAdminCarouselController.h"

#include "app/qvui/events/TeacherAdminEvents.h"

using Events = TeacherAdminEvents;

void TeacherAdminCarouselController::InstantiateViews() {
    carousel = RootElement->Q("Carousel")->Q("CarouselItemContainer");
    classes = Make<TeacherAdminClasses>(carousel->Q("CarouselItemClasses"));
    students = Make<TeacherAdminStudents>(carousel->Q("CarouselItemStudents"));
    Events::BackButtonPressed.Add(*this, [this] { HandleBackButtonPressed(); });
}

void TeacherAdminCarouselController::ShowLists(const TeacherGetChildrenResponse& lists) {
    classes->ShowClasses(lists);
    if (currentSlideIndex == ClassesSlide) return;
    const bool hadStudents = students->HasStudents();
    students->ShowSection(lists, students->SectionId());
    if (hadStudents && !students->HasStudents()) ShowSlide(ClassesSlide); // all have left the class
}

void TeacherAdminCarouselController::ShowStudents(const TeacherGetChildrenResponse& lists, int sectionId) {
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
