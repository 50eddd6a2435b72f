// Job: one file to build from a source, with what every build step needs: reading, writing, and reporting
// errors.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

// Files and when they were last modified.
using Inputs = std::map<std::string, long long>;

struct Job {
    std::filesystem::path source;
    std::filesystem::path product;
    void (*make)(Job&) = nullptr;
    std::string text = {}; // if the source has several texts: the one that this product is made from
    std::string path = {}; // where the app loads the product from
    Inputs inputs = {};    // all files that the product depends on

    // Reads a file, and records that the product depends on it.
    std::string Read(const std::filesystem::path& file);
    void Write(std::string_view content) const;
    // Also works for missing files: once the file appears, the product is rebuilt.
    void DependOn(const std::filesystem::path& file);
};

// Finds a file shared by all content, such as "Styles/Palette.css", for a source in the content folder or
// next to it. Returns the path itself if there is none.
std::filesystem::path FindInContent(const std::filesystem::path& source, const std::filesystem::path& path);

// Calls `onLine` for each "name: text" line of a file; "#" starts a comment. A broken line doesn't hide the
// lines after it: the first error is thrown at the end, with its line number.
void EachLine(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view text)>& onLine);

size_t LineAt(std::string_view content, size_t offset);

// An error in a source, with its location.
struct Broken : std::runtime_error {
    explicit Broken(const std::string& faults) : std::runtime_error(faults) {} // including files and lines
    Broken(const std::filesystem::path& file, const std::string& text);
    Broken(const std::filesystem::path& file, std::string_view content, size_t offset,
           const std::string& text);
};
