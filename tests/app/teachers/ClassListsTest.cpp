#include "app/teachers/ClassLists.h"
#include "engine/base/Json.h"
#include "tests/engine/EngineTest.h"

using ClassListsTest = EngineTest;

TEST_F(ClassListsTest, EveryClassIsFoundByItsName) {
    const auto arranged = [](const char* sections) {
        auto lists = FromJson<TeacherGetChildrenResponse>(
            fmt::format(R"({{"sections": [{}], "children": [{{"sectionId": 1}}]}})", sections));
        ArrangeClasses(lists);
        std::vector<std::string> names;
        for (auto& section : lists.sections) names.push_back(section.sectionName);
        return names;
    };
    using Names = std::vector<std::string>;
    EXPECT_EQ(arranged(R"({"sectionName": "Class 10", "sectionId": 1}, {"sectionName": " Class 2 "})"),
              Names({"Class 2", "Class 10"}));
    EXPECT_EQ(arranged(R"({"sectionName": "Otters", "sectionId": 1, "period": "3", "grade": "K"},
                          {"sectionName": "Otters", "period": "1", "grade": "K"},
                          {"sectionName": "Herons", "period": "3"})"),
              Names({"Herons", "Otters, period 1", "Otters, period 3"}));
    EXPECT_EQ(arranged(R"({"sectionName": "Otters", "sectionId": 1, "period": "1", "grade": "K"},
                          {"sectionName": "Otters", "period": "1", "grade": "1"})"),
              Names({"Otters, grade 1", "Otters, grade K"}));
    EXPECT_EQ(arranged(R"({"sectionName": "Otters", "sectionId": 2})"), Names({"", "Otters"}))
        << "somebody is in a class that the server hasn't listed";
    EXPECT_EQ(arranged(""), Names());
}

TEST_F(ClassListsTest, ThereIsAWordForStudentsWithoutAName) {
    const auto say = [](const char* name) {
        const auto student = FromJson<TeacherChild>(fmt::format(R"({{"childsName": "{}"}})", name));
        return SayOfStudent("Set {student} active? {Student} could not be set active.", student);
    };
    EXPECT_EQ(say(" Ben "), "Set Ben active? Ben could not be set active.");
    EXPECT_EQ(say(" "), "Set this student active? This student could not be set active.");
}
