// PupilSharing: a teacher's tablet tells the member server what its pupils have done without a network,
// whoever of them plays by now.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

#include <set>

class PupilSharing : public Kept {
public:
    static PupilSharing& I() { return Single<PupilSharing>(); }

    // The server and this device agree how far a pupil is.
    static inline Event<const ChildModel&> PupilShared;

    // The pupils of whom the server has missed something, as far as this device knows; in a family its
    // children.
    std::vector<std::string> FindMissed() const;
    // Tells of these pupils. Tries until the server knows everything, refuses the PIN, or somebody else signs
    // in.
    Task<> TellWhatWasMissed();
    // Knows more: the pupils as the server has just listed them.
    Task<> TellOfListed(const std::vector<TeacherChild>& listed);
    // The teacher's next visit to the list of pupils asks for the new PIN, and begins again.
    void StopIfPinIsRefused(const QvApiOutcome& response);
    // The pupil has left the class: the server hears no more of the child until it lists the pupil again.
    void WaitUntilListed(const std::string& childsId) { absentFromClass.insert(childsId); }

private:
    Task<> TellUntilAllIsKnown(std::vector<std::string> childsIds);
    Task<ChildHandle> BringTogether(std::string childsId);

    std::set<std::string> absentFromClass;
    CancellationSource telling; // by TellUntilAllIsKnown
};
