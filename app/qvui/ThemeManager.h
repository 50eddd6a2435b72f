// ThemeManager: applies the theme for the current screen to pages. Each type of screen has its own theme,
// such as UI/PhoneLandscape, with its sizes and style sheet.
#pragma once

#include "app/base/SceneIndex.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "engine/ui/Document.h"

struct ThemeManager {
    // Sets the theme now and whenever the device is rotated. The document's root also gets a class such as
    // "portrait-phone" for the style sheets.
    static void KeepFittedToScreen(const Ref<Document>& document);

    // The only orientation a scene's pages support, even on tablets; nullopt if they support both.
    static std::optional<QVUIOrientation> OnlyOrientation(SceneIndex scene);

    static Asset<PanelSettings> GetCalculatedPanelSettings();
    static void SetResponsiveClasses(const Ref<Element>& root);
};
