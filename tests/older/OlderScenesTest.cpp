#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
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

// The components of a scene or template, including those of all nested templates.
std::set<std::string> Components(const std::string& path) {
    static const std::regex component("<([A-Z][A-Za-z.]*)"), held("template=\"([^\"]+)\"");
    fs::path file = "older/content/" + path + ".xml";
    if (!exists(file)) file = "content/" + path + ".xml";
    std::set<std::string> all = Matches(file, component);
    for (const std::string& other : Matches(file, held)) all.merge(Components(other));
    return all;
}

// Otherwise, both managers would handle the same event.
TEST(OlderScenesTest, HaveNoManagerOfTheNewerPages) {
    static const std::regex registered(R"(COMPONENT\((\w+)\))");
    std::set<std::string> newer;
    for (const char* room :
         {"lessons", "activities", "map", "map_pages", "grownups", "teachers", "onboarding"})
        for (auto& source : fs::directory_iterator(fs::path("app") / room))
            newer.merge(Matches(source, registered));
    EXPECT_TRUE(newer.contains("LessonsManager"));
    for (const char* scene : {"OlderLessons", "OlderMap", "OlderProfiles", "OlderFTUE"}) {
        const auto components = Components("Scenes/" + std::string(scene));
        EXPECT_FALSE(components.empty()) << scene;
        for (const std::string& component : components)
            EXPECT_FALSE(newer.contains(component)) << component << " in " << scene;
    }
}

} // namespace
