// Records from the app's first versions about lesson content on a server.
#pragma once

#include "engine/base/Fields.h"

struct LessonDownloadContentInfo {
    int requiredForLesson = 0, downloadOnLesson = 0;
    std::string bucketName, objectName, videoLookupKey;
    FIELDS(requiredForLesson, downloadOnLesson, bucketName, objectName, videoLookupKey)
};

struct LessonDownloadContentCatalogInfo {
    std::string description, version, poolID, uriScheme, preLessonsBundleURI;
    std::vector<LessonDownloadContentInfo> lessonContentData;
    FIELDS(description, version, poolID, uriScheme, preLessonsBundleURI, lessonContentData)
};

struct LessonSummaryInfo {
    std::string body, timeToNextLesson, unlockGame;
    FIELDS(body, timeToNextLesson, unlockGame)
};
