#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

// Files and the times of their last change.
using Inputs = std::map<std::string, long long>;

// One file that is made from a source.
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
    void DependOn(const std::filesystem::path& file);
};

// Calls for each line "name: text" of a file; "#" begins a note for people. What goes wrong is told with its
// line.
void EachLine(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view text)>& line);

// Says what is wrong with a source, and where.
struct Broken : std::runtime_error {
    Broken(const std::filesystem::path& file, const std::string& text);
    Broken(const std::filesystem::path& file, std::string_view content, size_t offset,
           const std::string& text);
};
