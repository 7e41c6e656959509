// What a double-click on an annotation opens. The dialog of each kind of state is registered in a file of its own:
//
//     const AnnotationDialog noteDialog(ZExLeaderTextState::_GetMeta(), [](AnnotationEdit& edit) {
//         NoteDialog dialog(edit.GetDraft<ZExLeaderTextState>(), …);
//         return dialog.DoModal() == IDOK;
//     });
//
// The dialog works on a draft, which the view shows in place of the annotation. After OK one request gives the
// annotation what has changed, or none does when that is nothing. After Cancel the draft is forgotten. It opens for new
// annotations too: these are only previews until then.
#pragma once

#include "KU/Document.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "ZOSrv/ChangeRequest.h"
#include "tqu/Owned.h"
#include "tqu/PassiveOccPath.h"

class YAZxRep;
class ZOxSceneDoc;

// One annotation, as long as its dialog is open.
class AnnotationEdit
{
public:
    AnnotationEdit(ZOxSceneDoc& document, const TQuRef<ZEx3DAnnotation>& annotation, bool isNew = false);
    AnnotationEdit(const AnnotationEdit&) = delete;
    ~AnnotationEdit();

    ZOxSceneDoc& GetDocument() const { return m_document; } // that has the annotation
    const TQuRef<ZEx3DAnnotation>& GetAnnotation() const { return m_annotation; }
    bool IsNew() const { return m_isNew; } // the user hasn't confirmed it yet
    template <class State> TQuRef<State> GetDraft() const { return TQuRefCast<State>(TQuRef<TQuIDed>(m_draft)); }

    // Whose properties its texts can show: the document, and each component in it once, however often that is there.
    using PropertySources = std::vector<std::pair<YAZxRep*, YAZxPassiveOccPath>>;
    PropertySources GetPropertySources() const;

    void UpdateGraphics(); // the draft has changed
    void ShowModel();      // in place of the draft: the dialog makes its preview there
    // Takes the place of the one that gives the annotation the members of the draft.
    void SetRequest(const SmartPtr<ZOxChangeRequest>& request) { m_request = request; }

    void Apply(); // after OK

private:
    TQuRef<QVx3DAnnotationNode> GetNode() const;

    ZOxSceneDoc& m_document;
    const TQuRef<ZEx3DAnnotation> m_annotation;
    const bool m_isNew;
    TQuOwned<ZExDraftingState> m_draft;
    SmartPtr<ZOxChangeRequest> m_request;
};

class AnnotationDialog
{
public:
    using Run = bool (*)(AnnotationEdit& edit); // whether the user chose OK
    using IsWanted = bool (*)();

    // For states of this class. Users may not want one for each new annotation.
    AnnotationDialog(const TQuMetaType* type, Run run, IsWanted isWantedForNew = nullptr);
    AnnotationDialog(const AnnotationDialog&) = delete;
    ~AnnotationDialog();

    static const AnnotationDialog* Find(const ZExDraftingState& state); // of the nearest class; null: there is none
    bool Open(AnnotationEdit& edit) const { return m_run(edit); }
    bool OpensForNew() const { return !m_isWantedForNew || m_isWantedForNew(); }

private:
    const TQuMetaType* m_type;
    const Run m_run;
    const IsWanted m_isWantedForNew;
};
