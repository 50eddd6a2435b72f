// DeeplinkParseResult: where in the app a link leads.
#pragma once

#include "engine/base/Enum.h"

ENUM(DeeplinkDestination, None, LessonsMap, BooksTab, VideosTab, GamesTab, PlacementAssessment, GrownupPanel,
     VavoroVazur, PartyTime, DozuzAvivu, WordPinata, Lesson, Book, Video, Login = 15)
ENUM(LoginAccountType, Teacher, Parent)

struct DeeplinkParseResult {
    DeeplinkDestination Destination = DeeplinkDestination::None;
    int Index = -1;    // of a book, video or lesson
    std::string Email; // for logging in, along with LoginType
    LoginAccountType LoginType = LoginAccountType::Parent;
};
