// VideosTab: the shelf of films beside the map. A tap plays a film, which grows out of its television.
// Missing films are downloaded first, one at a time.
#pragma once

#include "app/map_pages/MapCover.h"
#include "app/map_pages/SectionView.h"
#include "app/map_pages/VideoView.h"
#include "app/media/VideoPlayerView.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

#include <deque>

class VideosTab : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, videoPlayerPrefab); }

private:
    struct Film {
        int lesson; // its index in the default sequence
        Asset<VideoDataObjectSO> data;
        Held<VideoView> cell;
        bool isUnlockedByGrownup = false; // before its lesson, until the map closes

        VideoNameKey Name() const { return data->videoNameKey; }
        std::string Title() const;
    };

    void Created() override;
    void RefreshCells();

    Film& Find(int videoId);
    void OnVideoCellTapped(Film& film);
    void OnLockedVideoCellTapped(Film& film);
    Routine ProcessDownloadQueue();

    void OpenVideoPlayer(const Film& film);
    void OnVideoFailed();
    void CloseVideoPlayer();

    Asset<ObjectTemplate> videoPlayerPrefab;
    Held<SectionView> section;
    std::vector<Film> films;
    std::deque<Film*> downloadQueue; // the first one is downloading
    Ref<Object> videoPlayerInstance;
    Held<VideoPlayerView> videoPlayerView;
    Held<MapCover> cover; // held while a film plays
};
