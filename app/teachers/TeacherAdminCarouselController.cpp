#include "app/teachers/TeacherAdminCarouselController.h"

#include "app/qvui/events/TeacherAdminEvents.h"

using Events = TeacherAdminEvents;

void TeacherAdminCarouselController::SetVisualElements() {
    CarouselView::SetVisualElements();
    classes = Make<TeacherAdminClasses>(CarouselItemContainer->Q("CarouselItemClasses"));
    students = Make<TeacherAdminStudents>(CarouselItemContainer->Q("CarouselItemStudents"));
    CarouselItems = {classes.Get(), students.Get()};
    ShowSlide(ClassesSlide, /*skipToSlide*/ true);
}

void TeacherAdminCarouselController::RegisterButtonCallbacks() {
    Events::BackButtonPressed.Add(*this, [this] {
        if (CurrentSlideIndex() == ClassesSlide) return Events::BackButtonPressedOnFirstSlide();
        ShowPreviousSlide();
    });
}

void TeacherAdminCarouselController::ShowLists(const TeacherGetChildrenResponse& lists) {
    classes->ShowClasses(lists);
    if (CurrentSlideIndex() == ClassesSlide) return;
    students->ShowSection(lists, students->SectionId());
    if (!students->HasStudents()) Events::BackButtonPressed(); // an empty class leads back to the classes
}

void TeacherAdminCarouselController::ShowStudents(const TeacherGetChildrenResponse& lists, int sectionId) {
    students->ShowSection(lists, sectionId);
    ShowNextSlide();
}
