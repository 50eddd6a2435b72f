// UIMapButtonsPanel: the older map's tabs, in a column at the side, with a white background behind the open
// one. It slides out of view while something else needs the screen. Only the latest request counts.
#pragma once

#include "app/base/Singleton.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/Tween.h"

class UIMapButtonsPanel : public Singleton<UIMapButtonsPanel> {
public:
    using Callback = std::function<void()>;

    void Setup(); // selects the map's tab; must be called first
    bool IsInitialized() const { return isInitialized; }

    // If forced, the panel jumps to its position without sliding.
    void ShowTab(bool force = false) { Slide(true, force); }
    void HideTab(bool force = false) { Slide(false, force); }
    Task<> HideTabAsync(); // finishes once the panel is out of view
    void SetPanelInteractiveState(bool isInteractive);

    void OnMapButtonSelected() { OnNewButtonSelected(mapTransform); }
    void OnBooksButtonSelected() { OnNewButtonSelected(booksTransform); }
    void OnGamesButtonSelected() { OnNewButtonSelected(gamesTransform); }
    void OnVideosButtonSelected() { OnNewButtonSelected(videoTransform); }
    void OnNewButtonSelected(Ref<Object> button); // ignored while the panel slides out
    void ForceBooksButtonSelected();

    // The buttons, as targets for objects that fly to them.
    Ref<Object> MapTransform() const { return mapTransform; }
    Ref<Object> BooksTransform() const { return booksTransform; }
    Ref<Object> GamesTransform() const { return gamesTransform; }
    Ref<Object> VideoTransform() const { return videoTransform; }

    // Makes a button jump because something has flown into it. The callback is called when the jump starts.
    TaskHandle MapButtonBumpAnimation(double delay, Callback callback);
    TaskHandle BooksButtonBumpAnimation(double delay, Callback callback);
    TaskHandle GamesButtonBumpAnimation(double delay, Callback callback);
    TaskHandle VideosButtonBumpAnimation(double delay, Callback callback);

    void SetTabletTransforms();
    void SetMobileTransforms();

    void Fields(Archive& archive) override;

private:
    static constexpr float TabletPadding = 60; // space between the buttons
    static constexpr double SlideSeconds = 0.35, SelectSeconds = 0.05;
    static constexpr double StarsDelay = 0.4; // from the start of a bump

    void Slide(bool toShown, bool force);
    void SetWhiteBackground();
    Routine Bump(Ref<Object> button, double delay, Callback onStart);

    Ref<Object> mapTransform, booksTransform, gamesTransform, videoTransform;
    Ref<Object> whiteBackground;
    Ref<Object> shownPosition, hiddenPosition;
    Ref<CanvasColumn> verticalLayoutGroup;
    double bumpDuration = 0.6;
    float bumpScale = 0.15f, bumpRotation = 0.1f;

    bool isInitialized = false;
    bool isShown = false; // true while it slides in, too
    float mobilePadding = 0;
    Ref<Object> currentButton;
    Tween slide;
};
