// ThemeManager: gives pages the theme of the screen that they are shown on. There is one for each class of
// screen, UI/PhoneLandscape and so on, with its sizes and its style sheet.
#pragma once

#include "app/base/SceneIndex.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "engine/ui/Document.h"

struct ThemeManager {
    // Does so now, and again whenever the device is turned. The document's root carries a class such as
    // "portrait-phone" for the style sheets.
    static void Follow(const Ref<Document>& document);

    // How a scene's pages have to be held, on tablets too; none if they are made for both.
    static std::optional<QVUIOrientation> OnlyOrientation(SceneIndex scene);

    static Asset<PanelSettings> GetCalculatedPanelSettings();
    static void SetResponsiveClasses(const Ref<Element>& root);
};
