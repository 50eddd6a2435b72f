// The app's picture: the world as its cameras see it, and pages over it, in one window.
#pragma once

#include "engine/draw/Window.h"

class Painter;

class Display {
public:
    // Throws a plain sentence where no window can be opened.
    static void Open(const std::string& title, Window::Kind kind = Window::Kind::Visible, Vector2 size = {});
    static void Close(); // after the main loop
    static Window& OwnWindow();

    static Vector2 Size(); // in device pixels; a tablet's while there is no window
    static void Resize(Vector2 size);

    // Draws everything as it is now, and tells whether that looks different than before. Each frame does so
    // too, unless the clock is stepped.
    static bool Draw();
    static void Forget();   // draws the next frame even if it looks like the last
    static int DrawCalls(); // since the program began
    static void SavePicture(const std::filesystem::path& pngFile);
    static Target Screen(); // to draw into from a DrawHook
};

// A layer that a room draws in each frame, declared in the source that draws it. It calls the painter's Begin
// and End itself, for the screen or for a texture.
class DrawHook {
public:
    enum Order { Textures, World, Pages }; // each over the ones before; textures only name their painters
    DrawHook(Order order, void (*draw)(Painter&));
};
