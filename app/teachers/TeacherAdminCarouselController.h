// TeacherAdminCarouselController: the classes, and beside them the pupils of the one that was tapped.
#pragma once

#include "app/qvui/CarouselView.h"
#include "app/teachers/TeacherAdminLists.h"

class TeacherAdminCarouselController : public CarouselView<CarouselItem> {
public:
    using CarouselView::CarouselView;
    void ShowLists(const TeacherGetChildrenResponse& lists); // anew whenever something in them has changed
    void ShowStudents(const TeacherGetChildrenResponse& lists, int sectionId);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr int ClassesSlide = 0;

    Held<TeacherAdminClasses> classes;
    Held<TeacherAdminStudents> students;
};
