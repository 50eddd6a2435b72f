// TeacherAdminCarouselController: the classes, and beside them the pupils of the one that was tapped.
#pragma once

#include "app/qvui/UIController.h"
#include "app/teachers/TeacherAdminLists.h"

class TeacherAdminCarouselController : public UIController {
public:
    using UIController::UIController;
    void ShowWhyEmpty(const std::string& reason) { classes->ShowWhyEmpty(reason); }

protected:
    void InstantiateViews() override;

private:
    enum { ClassesSlide, StudentsSlide };

    void HandleChildrenFetched(const TeacherGetChildrenResponse& fetched);
    void HandleSectionSelected(int sectionId);
    void HandleBackButtonPressed();
    void ShowSlide(int index);

    Ref<Element> carousel;
    Held<TeacherAdminClasses> classes;
    Held<TeacherAdminStudents> students;
    TeacherGetChildrenResponse lists;
    int currentSlideIndex = ClassesSlide;
};
