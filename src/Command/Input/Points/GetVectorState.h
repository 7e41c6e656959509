// The steps of a command in which the user gives a direction: by something that has one, or by two points. An arrow
// shows it in the scene.
#pragma once

#include "Command/Input/Points/VectorPreviewNode.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Input/GetVectorReq.h"
#include "ZOUI/Command/State.h"
#include "ky/Component/Component.h"
#include "ky/Part/Feature.h"
#include "tqu/Owned.h"

#include <memory>

class GVCFlipState;
class GVCSelectState;
class GVCToState;
class QVxGetPointState;
class QVxSelectorState;

class QVxGetVectorState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    // The path leads to the node that SetPartNode is given.
    QVxGetVectorState(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, bool isAxis, bool isTwoHeaded);
    ~QVxGetVectorState() override;

    void SetPartNode(const TQuRef<VOxGroupNode>& node, const TQuRef<KYxComponent>& component); // below it is the arrow

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }
    const TQuRef<KYxFeature>& GetFeature() const { return m_feature; }
    const std::wstring& GetStatusStr() const { return m_statusStr; }
    QVxSelectorState* GetSelectorState() const;                                 // null while the state isn't active
    const SmartPtr<QVxGetVectorReq>& GetVectorReq() const { return m_request; } // the direction; null without one
    TQuRef<QVxVectorPreviewNode> GetPreviewNode() const { return m_arrow; }

    int OnFlipDirection();
    void Reset();    // to no direction
    void AskAgain(); // from the first step on

    // --- The arrow
    void CreateVectorNode();
    void UpdateVectorNode();
    void RemoveGraphics();
    void RemovePreviewNode(); // until it is attached again
    void ReattachPreviewNode();

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // Shows the direction that the candidate under the cursor has, as a line through it.
    virtual void AddGraphics(const TQuRef<VOxDisplayList>& list, const SmartPtr<QVxGetVectorReq>& request,
                             const SmartPtr<VOxSelection>& selection);
    virtual bool IsEscapeBack() const { return true; }

    // --- For other modules
    void SetSelectionSet(const SmartPtr<ZOxSelectionSet>& selections) { m_selections = selections; } // takes the pick
    void SetStatusStr(std::wstring text) { m_statusStr = std::move(text); } // shown instead of the usual prompt
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    void InitFromSelection(const SmartPtr<VOxSelection>& selection, bool isReversed); // without asking the user

protected:
    void OnPoint();
    void OnPlane();

    // For commands that let the user turn the direction round in the end: call it when a child has finished.
    void ContinueWithFlip();

private:
    void RestartWith(ZOxState* step, int64_t reason);
    void GetArrow(PkGePoint3d& point, PkGeVector3d& direction) const; // in the coordinates of the part's node
    void UpdateActiveViews() const;

    TQuRef<KYxFeature> m_feature;
    TQuRef<KYxComponent> m_component;
    VOxScenePath m_path;
    TQuRef<VOxGroupNode> m_partNode;
    const bool m_isAxis, m_isTwoHeaded;
    SmartPtr<ZOxSelectionSet> m_selections;
    std::wstring m_statusStr;

    std::unique_ptr<GVCSelectState> m_select;
    std::unique_ptr<QVxGetPointState> m_from;
    std::unique_ptr<GVCToState> m_to;
    std::unique_ptr<GVCFlipState> m_flip;
    ZOxState* m_next = nullptr;
    SmartPtr<QVxGetVectorReq> m_request;
    TQuOwned<QVxVectorPreviewNode> m_arrow;
};
