// The app's display: one window that shows the world through its cameras, with pages on top.
#pragma once

#include "engine/draw/Window.h"

class Painter;

class Display {
public:
    // Throws a plain-language error if no window can be opened.
    static void Open(const std::string& title, Window::Kind kind = Window::Kind::Visible, Vector2 size = {});
    static void Close(); // call after the main loop
    static Window& GetWindow();

    static Vector2 Size(); // in device pixels; a typical tablet's if there's no window
    static void Resize(Vector2 size);

    // Draws everything in its current state and returns whether the picture has changed. Every frame does
    // this, unless the clock is being stepped.
    static bool Draw();
    static void Invalidate(); // redraws the next frame even if nothing has changed
    static int DrawCalls();   // since the program started
    static void SavePicture(const std::filesystem::path& pngFile);
    static Target Screen(); // for a DrawHook to draw into
};

// A layer that's drawn every frame, declared in the source file that draws it. It calls the painter's Begin
// and End itself, for the screen or a texture.
class DrawHook {
public:
    enum Order { Textures, World, Pages }; // textures are updated first, then pages are drawn over the world
    DrawHook(Order order, void (*draw)(Painter&));
};
