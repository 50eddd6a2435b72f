// Picture: draws SVG files, with the palette's colors and shapes from other files.
#pragma once

#include "tools/content_build/Cues.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct Job;
using Surface = std::unique_ptr<struct _cairo_surface, void (*)(struct _cairo_surface*)>;

// The picture as a single document without external files, `use` elements or variables.
std::string Flatten(Job& job);

// Draws an SVG file as a PNG file, with the palette's colors and shapes from other files.
void DrawPicture(Job& job);

// Draws an SVG file as a PDF page for printing.
void DrawPage(Job& job);

// Draws all pictures in a folder side by side, such as those of a book.
void DrawSheet(Job& job);

// The picture at a given moment of a film.
Surface Draw(Job& job, double seconds = 0, const Cues& cues = {});

Surface SideBySide(const std::vector<Surface>& pictures);
void Save(const Surface& surface, const std::filesystem::path& file);
