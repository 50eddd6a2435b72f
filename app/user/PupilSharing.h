// PupilSharing: a teacher's tablet tells the member server what its pupils have done without a network,
// whoever of them plays by now.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

class PupilSharing : public Kept {
public:
    static PupilSharing& I() { return Single<PupilSharing>(); }

    // The server and this device agree how far a pupil is.
    static inline Event<const ChildModel&> PupilShared;

    // Both try until the server knows everything, refuses the PIN, or somebody else signs in.
    Task<>
    TellOfListed(const std::vector<TeacherChild>& listed); // the pupils as the server has just listed them
    Task<> TellWhatWasMissed(); // without a list, of all of whom the server is known to have missed something
    // The teacher's next visit to the list of pupils asks for the new PIN, and begins again.
    void StopIfPinIsRefused(const QvApiOutcome& response);

private:
    Task<> TellUntilAllIsKnown(std::vector<std::string> childsIds);
    Task<ChildHandle> BringTogether(std::string childsId);

    int newestRound = 0; // only the call of TellUntilAllIsKnown that has this number goes on
};
