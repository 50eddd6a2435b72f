// The window on the screen, or, without a display, a picture in memory that stands for it.
#pragma once

#include "engine/base/Vector.h"
#include "engine/draw/Texture.h"

#include <filesystem>
#include <memory>
#include <string>

struct SDL_Window;
union SDL_Event;

class Window {
public:
    enum class Kind { Visible, Headless };

    // Throws a plain sentence where no window can be opened. There is one window at a time, and textures,
    // painters and cameras need it. The size is in the desktop's pixels; without one, the window takes most
    // of the room there.
    explicit Window(const std::string& title, Kind kind = Kind::Visible, Vector2 size = {});
    ~Window();

    // In a box of the desktop, which needs no OpenGL. Returns once somebody has closed it.
    static void ShowError(const std::string& title, const std::string& sentence);

    Vector2 Size() const;      // in device pixels
    void Resize(Vector2 size); // in device pixels
    // Its size while it isn't maximised, in the desktop's pixels, so that it looks as large on every screen.
    Vector2 NormalSize() const { return normalSize; }

    bool IsMaximised() const; // or fills the screen in another way
    void Maximise();
    void ComeForward(); // over other programs' windows, also if it is minimised

    void SetIcon(const std::filesystem::path& pngFile); // for its title, and wherever the desktop lists it

    Target Screen() const;  // to draw into, and to take pictures of
    void Present();         // shows what was drawn
    bool IsOpen() const;    // rather than minimised, when nobody sees it
    int ScreenRate() const; // pictures that its screen can show in a second
    bool HasLostPicture();  // whether it was covered or resized since the last call, and must be drawn anew

private:
    static int Watch(void* window, SDL_Event* event);
    void Close();
    Vector2 FirstSize() const;
    void FitOnDesktop(Vector2 size);
    Vector2 SizeOnDesktop() const; // in the desktop's pixels
    float Density() const;         // device pixels for each of those

    SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<RenderTexture> picture; // headless
    bool isLost = true;
    Vector2 normalSize;
};
