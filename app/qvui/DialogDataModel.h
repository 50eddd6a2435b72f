// DialogDataModel: what a dialog shows and what it calls when it closes.
#pragma once

#include "engine/base/Enum.h"

#include <functional>

ENUM(DialogVariant, Basic, Fullscreen, Curriculum, Milestone, Drawer = 5, CurriculumUpdate)
ENUM(DialogTitleType, Basic, Error)
ENUM(DialogCharacter, Min, Mom, Dad, Duv, Zez, None)
ENUM(DialogButtonIconType, None, Unlock, Play, SuggestedActivities, Restart)
ENUM(DialogButtonType, Default, Outline, OutlineError, TextLink, TextLinkDark, Detailed)
// Skrim is the area around the dialog.
ENUM(DialogCloseSource, FirstButton, SecondButton, PrimaryButton, CloseButton, Skrim = 5, Programmatic)

using ButtonPressedHandler = std::function<void()>;

struct DialogDataModel {
    DialogVariant Variant = DialogVariant::Basic;
    DialogCharacter Character = DialogCharacter::Min;

    // Empty texts take up no space, and neither do their buttons.
    std::string Title = {}, Subtitle = {}, MessageText = {};
    DialogTitleType TitleType = DialogTitleType::Basic;

    std::string FirstButtonText = {}, FirstButtonSubtitle = {};
    DialogButtonType FirstButtonType = DialogButtonType::Default;
    DialogButtonIconType FirstButtonIconType = DialogButtonIconType::None;
    ButtonPressedHandler FirstButtonPressedHandler = {};

    std::string SecondButtonText = {}, SecondButtonSubtitle = {};
    DialogButtonType SecondButtonType = DialogButtonType::Outline;
    DialogButtonIconType SecondButtonIconType = DialogButtonIconType::None;
    ButtonPressedHandler SecondButtonPressedHandler = {};

    // If false, the page has to close the dialog after a button is pressed.
    bool ShouldCloseAfterResponse = false;
    bool HideCloseButton = false;
    bool NonDismissable = false; // only a button can close it
    ButtonPressedHandler CloseButtonPressedHandler = {};
    // Called once the dialog has left the screen. If trigger sources are given, it's only called for those.
    std::function<void(DialogCloseSource)> AfterCloseCallback = {};
    std::vector<DialogCloseSource> AfterCloseTriggerSources = {};

    // Curriculum
    std::string CurriculumCtaSubtitle = {};

    // Milestone, which has this button instead of the two above
    std::string PrimaryButtonText = "OK, got it!";
    ButtonPressedHandler PrimaryButtonPressedHandler = {};
    int AvatarIndex = -1;
    bool IsMilestoneCompleted = false;

    // CurriculumUpdate
    std::string BadgeText = "New";
    int MigratedLessonNumber = -1; // the child's new lesson, if it has changed

    // For a request that the server didn't answer. `onDismissed` is called however the dialog is closed.
    static DialogDataModel NoNetworkConnection(const ButtonPressedHandler& onDismissed = {});
};
