// TeacherAdminCarouselController: the list of classes and, next to it, the pupils in the tapped class.
#pragma once

#include "app/qvui/CarouselView.h"
#include "app/teachers/TeacherAdminLists.h"

class TeacherAdminCarouselController : public CarouselView<CarouselItem> {
public:
    using CarouselView::CarouselView;
    void ShowLists(const TeacherGetChildrenResponse& lists); // call this again after any change
    void ShowStudents(const TeacherGetChildrenResponse& lists, int sectionId);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr int ClassesSlide = 0;

    Held<TeacherAdminClasses> classes;
    Held<TeacherAdminStudents> students;
};
