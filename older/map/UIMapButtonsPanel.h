// UIMapButtonsPanel: the tabs of the older map, a column at the side, with a white ground behind the one that
// is open. It slides out of view while something else has the screen; of several wishes the last one counts.
#pragma once

#include "app/base/Singleton.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/Tween.h"

class UIMapButtonsPanel : public Singleton<UIMapButtonsPanel> {
public:
    using Callback = std::function<void()>;

    void Setup(); // with the map's tab selected; nothing else works before
    bool IsInitialized() const { return isInitialized; }

    void ShowTab(bool force) { Slide(true, force); }
    void HideTab(bool force) { Slide(false, force); }
    Task<> HideTabAsync(); // ends once it is out of view
    void SetPanelInteractiveState(bool isInteractive);

    void OnMapButtonSelected() { OnNewButtonSelected(mapTransform); }
    void OnBooksButtonSelected() { OnNewButtonSelected(booksTransform); }
    void OnGamesButtonSelected() { OnNewButtonSelected(gamesTransform); }
    void OnVideosButtonSelected() { OnNewButtonSelected(videoTransform); }
    void OnNewButtonSelected(Ref<Object> button); // not while it slides away
    void ForceBooksButtonSelected();

    // The buttons: things fly there.
    Ref<Object> MapTransform() const { return mapTransform; }
    Ref<Object> BooksTransform() const { return booksTransform; }
    Ref<Object> GamesTransform() const { return gamesTransform; }
    Ref<Object> VideoTransform() const { return videoTransform; }

    // A button jumps, as something has flown into it. The callback comes as it begins.
    TaskHandle MapButtonBumpAnimation(double delay, Callback callback);
    TaskHandle BooksButtonBumpAnimation(double delay, Callback callback);
    TaskHandle GamesButtonBumpAnimation(double delay, Callback callback);
    TaskHandle VideosButtonBumpAnimation(double delay, Callback callback);

    void SetTabletTransforms();
    void SetMobileTransforms();

    void Fields(Archive& archive) override;

private:
    static constexpr float TabletPadding = 60; // between the buttons
    static constexpr double SlideSeconds = 0.35, SelectSeconds = 0.05;

    void Slide(bool toShown, bool force);
    void SetWhiteBackground();
    Routine Bump(Ref<Object> button, double delay, Callback callback);

    Ref<Object> mapTransform, booksTransform, gamesTransform, videoTransform;
    Ref<Object> whiteBackground;
    Ref<Object> shownPosition, hiddenPosition;
    Ref<CanvasColumn> verticalLayoutGroup;
    double bumpDuration = 0.6;
    float bumpScale = 0.15f, bumpRotation = 0.1f;

    bool isInitialized = false;
    bool isShown = false; // or on its way there
    float mobilePadding = 0;
    Ref<Object> currentButton;
    Tween slide;
};
