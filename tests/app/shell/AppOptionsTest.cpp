#include "app/shell/App.h"
#include "tests/tools/Program.h"

#include <gtest/gtest.h>
#include <regex>

TEST(AppOptions, AreThoseThatRunLists) {
    const auto [help, result] = RunProgram("./run", "--help");
    EXPECT_EQ(result, 0);
    const std::regex option("(--[a-z]+) ([^ |]+)");
    for (std::sregex_iterator told(help.begin(), help.end(), option), end; told != end; ++told) {
        std::vector<std::string> words{(*told)[1], (*told)[2] == "NUMBER" ? "7" : (*told)[2].str()};
        AppOptions().Read(words);
        EXPECT_TRUE(words.empty()) << told->str();
    }
}
