// How often a component has changed, and what of it its assemblies know. So developers see who is behind.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "Windows/Guid.h"
#include "WyKernel/Births.h"
#include "ky/Assembly/ComponentInstance.h"
#include "tqu/Interface.h"

#include <functional>
#include <map>
#include <optional>
#include <vector>

class ZOxSceneDoc;

// Undo takes the numbers back. Those that were taken back aren't given out again: the same number is the same model.
struct YAZxChangeCounts
{
    uint64_t shape = 0;
    uint64_t parameters = 0;
    uint64_t contents = 0; // features or components

    bool operator==(const YAZxChangeCounts&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, YAZxChangeCounts& counts)
    {
        archive(counts.shape, counts.parameters, counts.contents);
    }
};

// Each document has one.
class ZOxDocumentChanges : public QOxInterface, public TQuInterface
{
public:
    explicit ZOxDocumentChanges(ZOxSceneDoc* document);

    static ZOxDocumentChanges* Of(const TQuDatabase& database);
    static ZOxDocumentChanges* Of(const TQuRefBase& ref); // null when it is gone

    // An assembly's shape changes with that of its components.
    YAZxChangeCounts GetCounts() const;

    // Another one after each step, and the old one after undo. Files hold it: as long as it is the same, nothing in
    // the document has changed, though its components may have followed others.
    JAxGUID GetRevision() const;
    static JAxGUID GetRevisionOfFile(const std::wstring& file); // without opening it
    JAxGUID StartRevision();                                    // after a change that is no step
    void KeepRevision(); // the step that is under way changes nothing of what is made of the document
    // Something is made of the document as it is now. Null: as it was read or saved. Otherwise the revision of the
    // file, which remembers that, too, as soon as the document is saved there.
    JAxGUID NoteUnsavedUse();
    bool WasUsedAt(const JAxGUID& revision) const;

    // --- What an assembly knows of its components
    void NoteComputed(); // it follows them as they are now
    std::optional<YAZxChangeCounts> GetComputed(const KYxComponentInstance& instance) const;
    std::optional<YAZxChangeCounts> GetSaved(const KYxComponentInstance& instance) const; // with its file
    // The component had no model states once, and none was chosen for this place: it means the primary one.
    bool MeansPrimary(const KYxComponentInstance& instance) const;
    void BeforeSave();
    void AfterSave(bool isSaved);
    void WriteForFile() const; // what also those need that are no saving, but copies
    void Opened();
    bool IsSaved() const; // its own steps, and its other changes

    // --- Changes that are no undo steps. They have to be saved like others.
    JAxResult ChangeWithoutStep(const std::function<JAxResult()>& change);
    bool HasOtherChanges() const { return m_hasOtherChanges; }

    // --- What it takes from others, which is no step either
    // That is something else than its file has, and saved there, or about to be: nobody can throw it away any more.
    bool HasTakenSaved(const std::vector<ZOxSceneDoc*>& saving = {}) const;
    // Components that follow others stand elsewhere than in its file. Whoever opens that in full has them here again,
    // so it is only saved while somebody needs the places themselves.
    bool HasPlacesToSave() const;
    static inline bool s_needsPlaces = false;

    // --- Which instance owns the component, in the assemblies that are open
    TQuRef<KYxComponentInstance> FindOwner() const; // empty when none does
    bool IsExclusivelyOwned() const;
    JAxResult SetOwnership(const TQuRef<KYxComponentInstance>& owner, KYxComponentInstance::EOwnership ownership);

private:
    friend class ZOxChangeCounter;
    class Bulletin;
    using InstanceCounts = std::map<uint32_t, YAZxChangeCounts>; // by node id

    InstanceCounts CollectCounts() const;
    uint64_t CountComponentShapes() const;
    void NoteFile(); // which is as the document is now

    ZOxSceneDoc* m_document;
    KYxBirths m_births;
    YAZxChangeCounts m_counts;
    YAZxChangeCounts m_lastGiven;                    // also to what was undone
    uint64_t m_highestShape = 0;                     // with that of the components
    mutable std::map<uint32_t, JAxGUID> m_revisions; // by the newest step
    InstanceCounts m_computed, m_savedBefore;
    std::map<uint32_t, bool> m_hadStates; // the components of instances without a state, when that was first computed
    bool m_hasOtherChanges = false;
    std::optional<uint32_t> m_savedAt;              // the newest step when it was read or saved
    std::vector<uint64_t> m_savedTaken;             // see ZOxDocManager::GetTaken
    std::map<uint32_t, PkGeMatrix3d> m_savedPlaces; // of the instances
};

// Made before a change of the document, it counts what the open transaction has changed since.
class ZOxChangeCounter
{
public:
    explicit ZOxChangeCounter(const ZOxSceneDoc& document);
    void Count() const;

private:
    struct Place // of a component
    {
        uint32_t instance;
        bool isSuppressed;
        PkGeMatrix3d position;
        bool operator==(const Place&) const = default;
    };
    struct State
    {
        std::vector<VYxBODY> bodies;
        std::vector<Place> places;
        std::vector<TQuRef<KYxNode>> contents;
        uint64_t componentShapes = 0;
        size_t parameterCount = 0;
    };
    State GetState() const;

    const ZOxSceneDoc& m_document;
    ZOxDocumentChanges& m_changes;
    YAZxChangeCounts m_countsBefore;
    State m_before;
};
