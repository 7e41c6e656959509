// The base of the interactors that give the model materials and appearances.
#pragma once

#include "Command/Material/DialogEvents.h"
#include "KU/MaterialStyle.h"
#include "KU/SelectionSet.h"
#include "ZOUI/Interaction/Command.h"

class QVxMaterialDispatcher;

class WAxTavrineInteractor : public WAxInteractor
{
public:
    explicit WAxTavrineInteractor(WAxCommand* command);
    ~WAxTavrineInteractor() override;

    static constexpr int kNoDocument = 64;
    static int GetDocType(const ZOxSceneDoc* document); // QOxDocument::EType, or the above
    int SceneDocType() const { return GetDocType(SceneDoc()); }
    int EditingSceneDocType() const { return GetDocType(EditingSceneDoc()); }

    SmartPtr<QVxMaterialDispatcher> GetDispatcher(); // through which every change goes

    // A window that isn't the interactor's own is answered true, and nothing happens.
    virtual bool DialogEventSink(CWnd* dialog, ZOxTavrineDialogEventPacket::EEvent event,
                                 ZOxTavrineDialogEventPacket& packet) = 0;
    // What the user has picked.
    virtual ZOxSelectionSet::List Selections() const = 0;
    virtual SmartPtr<ZOxSelectionSet> SelectionSet() const = 0;
    virtual void ClearSelections() = 0;
    virtual TQuRef<ZOxRenderingStyle> GetRenderStyleForEditPreview() const = 0; // empty: nothing is being edited
    virtual bool IsAssetBeingEdited(const Morvanta::MaterialUI::MaterialInfo&) { return false; }

private:
    SmartPtr<QVxMaterialDispatcher> m_dispatcher;
};
