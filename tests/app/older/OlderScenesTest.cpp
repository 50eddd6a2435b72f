#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {

std::set<std::string> Matches(const fs::path& file, const std::regex& pattern) {
    std::ifstream stream(file);
    const std::string text(std::istreambuf_iterator<char>(stream), {});
    std::set<std::string> all;
    for (std::sregex_iterator at(text.begin(), text.end(), pattern), end; at != end; ++at)
        all.insert((*at)[1]);
    return all;
}

// The components of a scene or a template, with those of all templates that it holds.
std::set<std::string> Components(const fs::path& file) {
    static const std::regex component("<([A-Z][A-Za-z.]*)"), held("template=\"([^\"]+)\"");
    std::set<std::string> all = Matches(file, component);
    for (const std::string& path : Matches(file, held)) all.merge(Components("content/" + path + ".xml"));
    return all;
}

// Both would answer the same event.
TEST(OlderScenesTest, HoldNoManagerOfTheNewerPages) {
    static const std::regex registered(R"(COMPONENT\((\w+)\))");
    std::set<std::string> newer;
    for (const char* room : {"lessons", "activities", "map", "map_pages", "grownups", "teachers"})
        for (auto& source : fs::directory_iterator(fs::path("app") / room))
            newer.merge(Matches(source, registered));
    EXPECT_TRUE(newer.contains("LessonsManager"));
    for (const char* scene : {"OlderLessons", "OlderMap", "OlderProfiles", "OlderFTUE"}) {
        const auto components = Components(fs::path("content/Scenes") / (std::string(scene) + ".xml"));
        EXPECT_FALSE(components.empty()) << scene;
        for (const std::string& component : components)
            EXPECT_FALSE(newer.contains(component)) << component << " in " << scene;
    }
}

} // namespace
