// How an interactor shows what its command would do: graphics over the scene, and a change of the model that is taken
// back. The library of the modeling commands makes both.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "tqu/Ref.h"

class VOxDisplayList;
class VOxGroupNode;
class VOxSceneNode;
class ZOxSceneDoc;

struct WAxPreviewTypes
{
    // What a request is for.
    enum PreviewType : int
    {
        ModelPosition = 0, // made by the preview itself: where in its history the model is looked at
        PrePreview = 1,    // what the preview builds on; it stays while the preview changes
        Preview = 2,
        Final = 3, // the command's own change
        SecondPrePreview = 4,
    };
};

class WAxIPreviewRequestSupport : public WAxPreviewTypes
{
public:
    virtual ~WAxIPreviewRequestSupport() = default;

    virtual SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) = 0; // null: there is none of the type
    virtual ZOxSceneDoc* SceneDoc() const = 0;

    // The triads and other graphics of the interactor. While the model changes, they are out of the scene.
    virtual void DetachGraphicsUIArtifacts() = 0;
    virtual void ReattachGraphicsUIArtifacts() = 0;
    virtual void InvalidateGraphicsUIArtifacts() = 0;
    virtual void UpdateViews() = 0;
    virtual void UpdatePreview() = 0; // makes the preview that others have taken back, from the inputs as they are
    virtual void UpdateGlyphs() {}

    virtual void PreRemovePreviewResult() {}
    // Whose colours a body of the preview takes over; empty: nobody's.
    virtual TQuRef<VOxSceneNode> PreviewAttributeNode(const TQuRef<VOxSceneNode>& bodyNode, bool useBodyNode) = 0;
};

// The change of the model.
class WAxIPreviewRequest : public WAxPreviewTypes
{
public:
    virtual ~WAxIPreviewRequest() = default; // takes it back

    virtual SmartPtr<ZOxChangeRequest> GetRequest(PreviewType type) const = 0;
    virtual bool Generate() = 0; // true: an error
    virtual void Remove() = 0;
    virtual void Suspend() = 0;                                               // until the next Generate
    virtual JAxResult PrepareModel(const TQuRef<TQuIDed>& modelPosition) = 0; // empty: the model as it is
    virtual void Reset() = 0;

    virtual bool HasProblems() const = 0; // warnings count
    virtual bool HasError() const = 0;
    virtual bool IsStale() const = 0;
    virtual bool IsShown() const = 0;

    virtual void SetDirect(bool direct) = 0; // without another pre-preview after an error
    virtual bool ApplyRecordedColors(const TQuRef<VOxGroupNode>& preview, const TQuRef<VOxSceneNode>& bodyNode,
                                     bool useBodyNode) = 0;
    virtual bool HasRecordedNames() const = 0;
};

// The graphics.
class WAxIPreview
{
public:
    virtual ~WAxIPreview() = default; // takes them out of the scene

    virtual TQuRef<VOxDisplayList> GetDisplayList() = 0;
    virtual TQuRef<VOxGroupNode> GetNode() = 0; // above the bodies of the preview
    virtual void Clear() = 0;
    virtual void UpdateGraphics() = 0;
    virtual bool HasGraphics() const = 0;
};
