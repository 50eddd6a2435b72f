// Picture: draws SVG files, with the palette's colours and the shapes that they pull in.
#pragma once

#include "tools/content_build/Cues.h"
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

struct Job;
using Surface = std::unique_ptr<struct _cairo_surface, void (*)(struct _cairo_surface*)>;

// The picture as a single document that needs no other file, no `use` and no variable.
std::string Flatten(Job& job);

// Draws an SVG file, with the palette's colours and the shapes that it pulls in, as a PNG file.
void DrawPicture(Job& job);

// Draws it as a PDF file, a page to print.
void DrawPage(Job& job);

// Draws all pictures of a folder side by side, such as those of a book.
void DrawSheet(Job& job);

// The picture as it looks at a moment of a film.
Surface Draw(Job& job, double seconds = 0, const Cues& cues = {});

Surface SideBySide(const std::vector<Surface>& pictures);
void Save(const Surface& surface, const std::filesystem::path& file);
