// Job: one file that is made from a source, and what all makers need: reading, writing, and telling what is
// broken.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

// Files and the times of their last change.
using Inputs = std::map<std::string, long long>;

struct Job {
    std::filesystem::path source;
    std::filesystem::path product;
    void (*make)(Job&) = nullptr;
    std::string text = {}; // what a table says about this product
    std::string path = {}; // by which the app asks for the product
    Inputs inputs = {};    // all files that it depends on

    // Reads a file that the product depends on: the source, or what it refers to.
    std::string Read(const std::filesystem::path& file);
    void Write(std::string_view content) const;
    // One that isn't there counts too: the product is made again when it comes.
    void DependOn(const std::filesystem::path& file);
};

// What all of the content shares, such as "Styles/Palette.css", seen from one of its sources or from one that
// lies beside the content. The path itself if it isn't there.
std::filesystem::path FindInContent(const std::filesystem::path& source, const std::filesystem::path& path);

// Calls for each line "name: text" of a file; "#" begins a note for people. After the last one, what went
// wrong first is told with its line.
void EachLine(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view text)>& line);

size_t LineAt(std::string_view content, size_t offset);

// Says what is wrong with a source, and where.
struct Broken : std::runtime_error {
    explicit Broken(const std::string& faults) : std::runtime_error(faults) {} // which name their places
    Broken(const std::filesystem::path& file, const std::string& text);
    Broken(const std::filesystem::path& file, std::string_view content, size_t offset,
           const std::string& text);
};
