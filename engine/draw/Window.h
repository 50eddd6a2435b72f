// The window on the screen or, if headless, a picture in memory instead.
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

    // Throws a plain-language error if no window can be opened. There can only be one window at a time, and
    // textures, painters and cameras need it. The size is in desktop pixels; by default, the window fills
    // most of the desktop.
    explicit Window(const std::string& title, Kind kind = Kind::Visible, Vector2 size = {});
    ~Window();

    // Shows the desktop's own message box, which doesn't need OpenGL. Returns once it's closed.
    static void ShowError(const std::string& title, const std::string& sentence);

    Vector2 Size() const;      // in device pixels
    void Resize(Vector2 size); // in device pixels
    // Its size when not maximized, in desktop pixels, so it looks the same size on every screen.
    Vector2 NormalSize() const { return normalSize; }

    bool IsMaximized() const; // also true if it fills the screen in another way
    void Maximize();
    void BringToFront(); // in front of all other windows, even if it's minimized

    void SetIcon(const std::filesystem::path& pngFile); // for its title bar and the taskbar

    Target Screen() const;   // for drawing and for taking screenshots
    void Present();          // shows what was drawn
    bool IsOpen() const;     // not minimized
    int RefreshRate() const; // how many frames per second its screen can show
    // Returns whether it has been covered or resized since the last call and needs redrawing.
    bool TakeRedrawRequest();

private:
    static int Watch(void* window, SDL_Event* event);
    void CreateWithGraphics(const std::string& title);
    void Close();
    Vector2 DefaultSize() const;
    void FitOnDesktop(Vector2 size);
    Vector2 SizeOnDesktop() const; // in desktop pixels
    float Density() const;         // device pixels per desktop pixel

    SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<RenderTexture> picture; // replaces the window if headless
    bool needsRedraw = true;
    Vector2 normalSize;
};
