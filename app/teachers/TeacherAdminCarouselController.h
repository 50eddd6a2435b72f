// TeacherAdminCarouselController: the classes, and beside them the pupils of the one that was tapped.
#pragma once

#include "app/qvui/UIController.h"
#include "app/teachers/TeacherAdminLists.h"

class TeacherAdminCarouselController : public UIController {
public:
    using UIController::UIController;
    void ShowLists(const TeacherGetChildrenResponse& lists); // anew whenever something in them has changed
    void ShowStudents(const TeacherGetChildrenResponse& lists, int sectionId);
    void ShowWhyEmpty(const std::string& reason) { classes->ShowWhyEmpty(reason); }

protected:
    void InstantiateViews() override;

private:
    enum { ClassesSlide, StudentsSlide };

    void HandleBackButtonPressed();
    void ShowSlide(int index);

    Ref<Element> carousel;
    Held<TeacherAdminClasses> classes;
    Held<TeacherAdminStudents> students;
    int currentSlideIndex = ClassesSlide;
};
