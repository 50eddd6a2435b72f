// ThemeManager: gives pages the theme of the screen that they are shown on. There is one for each class of
// screen, UI/PhoneLandscape and so on, with its sizes and its style sheet.
#pragma once

#include "app/base/SceneIndex.h"
#include "engine/ui/Document.h"

struct ThemeManager {
    // Does so now, and again whenever the device is turned. The document's root carries a class such as
    // "portrait-phone" for the style sheets.
    static void Follow(const Ref<Document>& document);

    // Some pages are made to stand upright, on tablets too: those for grown-ups.
    static bool IsUpright(SceneIndex scene) { return scene == SceneIndex::GrownupZone; }

    static Asset<PanelSettings> GetCalculatedPanelSettings();
    static void SetResponsiveClasses(const Ref<Element>& root);
};
