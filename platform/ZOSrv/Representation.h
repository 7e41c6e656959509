// What a document is besides its model as it was made: its model states and its design views. They hang on the
// component as attributes.
#pragma once

#include "Jo/CameraRecord.h"
#include "tqu/PassiveOccPath.h"
#include "tqu/Value.h"

#include <string>

class ZOxSceneDoc;

class ZOxRepresentation : public TQuIDed
{
    TQU_META(ZOxRepresentation)

public:
    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }

    // Grows with every change of any of them, in whatever document.
    static uint64_t GetChangeCount() { return s_changeCount; }

protected:
    ZOxRepresentation();

    void OnMemberChanged() override { ++s_changeCount; }
    void OnErased() override { ++s_changeCount; }
    void OnRestored() override { ++s_changeCount; }

private:
    static uint64_t s_changeCount;

    TQuValue<std::wstring> m_name{this, {}, "name"};
};

// A body in one of the places where its part stands.
struct ZOxBodyPlace
{
    YAZxPassiveOccPath path; // from the document to the part; empty: the part is the document's own
    uint32_t bodyId = 0;

    bool operator==(const ZOxBodyPlace&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, ZOxBodyPlace& place)
    {
        archive(place.path, place.bodyId);
    }
};

// A named way of looking at a document: from where, without which bodies, and at which scale its 3D annotations are
// written. The document is always seen in the way of the active one, except that the user moves the camera.
class ZOxDesignView : public ZOxRepresentation
{
    TQU_META(ZOxDesignView)

public:
    static constexpr double kDefaultScale = -1; // that of the annotations themselves

    ZOxDesignView();

    bool IsActive() const { return m_isActive; }
    bool IsLocked() const { return m_isLocked; } // it stays as it is
    void SetLocked(bool isLocked) { m_isLocked = isLocked; }
    bool IsTransient() const; // of a command, and never saved

    const JOxCameraRecord& GetCamera() const { return m_camera; } // empty: the view leaves the camera alone
    void SetCamera(const JOxCameraRecord& camera) { m_camera = camera; }
    double GetAnnotationScale() const { return m_annotationScale; }
    void SetAnnotationScale(double scale) { m_annotationScale = scale; }

    // Beside what is hidden in every view.
    const std::vector<ZOxBodyPlace>& GetHiddenBodies() const { return m_hiddenBodies; }
    void ShowBody(const ZOxBodyPlace& body, bool isShown);

    static std::vector<TQuRef<ZOxDesignView>> GetAll(const ZOxSceneDoc& document);            // in their order
    static TQuRef<ZOxDesignView> GetActiveDesignView(const ZOxSceneDoc& document);            // empty: there is none
    static TQuRef<ZOxDesignView> Find(const ZOxSceneDoc& document, const std::wstring& name); // the same
    static TQuRef<ZOxDesignView> New(ZOxSceneDoc& document, const std::wstring& name);        // isn't active yet
    static void Activate(const ZOxSceneDoc& document, const TQuRef<ZOxDesignView>& view);     // and no other one

private:
    TQuValue<bool> m_isActive{this, false, "isActive"};
    TQuValue<bool> m_isLocked{this, false, "isLocked"};
    TQuValue<JOxCameraRecord> m_camera{this, {}, "camera"};
    TQuValue<double> m_annotationScale{this, kDefaultScale, "annotationScale"};
    TQuVector<ZOxBodyPlace> m_hiddenBodies{this, "hiddenBodies"};
};

// An alternative state of a design. The primary one, which every document has, isn't among them.
class ZOxModelState : public ZOxRepresentation
{
    TQU_META(ZOxModelState)

public:
    ZOxModelState();

    uint32_t GetRepID() const { return m_id; } // not that of the document's own representation
    bool IsActive() const { return m_isActive; }

    static std::vector<TQuRef<ZOxModelState>> GetAll(const ZOxSceneDoc& document);            // in their order
    static TQuRef<ZOxModelState> Find(const ZOxSceneDoc& document, const std::wstring& name); // empty: there is none
    static TQuRef<ZOxModelState> Find(const ZOxSceneDoc& document, uint32_t repId);
    static TQuRef<ZOxModelState> New(ZOxSceneDoc& document, const std::wstring& name);
    static void Activate(const ZOxSceneDoc& document, const TQuRef<ZOxModelState>& state); // empty: the primary one

    // Whether the document can be shown in a state of that name, the primary one included.
    static bool Has(const ZOxSceneDoc& document, const std::wstring& name);
    static std::wstring GetActiveName(const ZOxSceneDoc& document);
    static std::wstring GetPrimaryName(const ZOxSceneDoc& document);
    static void RenamePrimary(ZOxSceneDoc& document, const std::wstring& name);

private:
    static TQuRef<ZOxModelState> FindPrimary(const ZOxSceneDoc& document); // only one with another name is saved

    TQuValue<uint32_t> m_id{this, 0, "id"};
    TQuValue<bool> m_isActive{this, false, "isActive"};
};
