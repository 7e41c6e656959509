/*
 * Runs the session in which the user picks objects and gives them an appearance. The constructor
 * allows several picks and fills the filter to suit the document. After that, input events pass
 * through InputEventSink, and OnSelect throws out picks without surfaces when the selection
 * changes. The browser and the editor are created on request and work on this interactor.
 */
#include "Command/Material/AppearanceInteractor.h"

#include "Command/Input/WAxSelect.h"
#include "Command/Material/AppearanceBrowserDlg.h"
#include "Command/Material/AppearanceEditorDlg.h"
#include "Command/Material/AppearanceFilters.h"
#include "Command/Material/DocumentEntryFilter.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "KU/Document.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Part/PartFilter.h"
#include "ZOSrv/SceneDoc.h"

WAxAppearanceInteractor::WAxAppearanceInteractor(WAxCommand* command)
    : WAxHostedInteractor(command, EAsset::Appearance, L"AppearanceCmd", L"ShowAppearanceDlg")
{
    m_select->AllowMultiple(true);
    m_select->SetOption(QVxSelectorState::AreaSelect | QVxSelectorState::UsePreSelection | QVxSelectorState::StaticCmd);
    AddFilters();
}

// Called once, from the constructor, so the filter fits the document and the edit state of that
// moment. Document types other than the two below get no filters here.
void WAxAppearanceInteractor::AddFilters()
{
    ZOxSelectionFilter& filter = *m_select->SelectionFilter();
    switch (SceneDocType()) {
    case QOxDocument::AssemblyDocument:
        QVxAppearanceFilters::AddForAssembly(filter, EditingSceneDoc());
        break;
    case QOxDocument::PartDocument:
        // These bits go straight to the face filter. The set for rectangles in InputEventSink is
        // the same without 0x80.
        constexpr uint32_t kFaces = 0x1BF;
        filter.Add(MakeCounted<QIxFaceFilter>(kFaces));
        filter.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies, true, false));
        filter.Add(MakeCounted<QIxFeatureFilter>(QIxFeatureFilter::OfSurfaces | QIxFeatureFilter::OfOtherBodies));
        filter.Add(MakeCounted<QIxBrowserCollectorFilter>());
        filter.Add(MakeCounted<QIxPartFilter>(QIxPartFilter::AnyPart));
        filter.Add(MakeCounted<QVxDocumentEntryFilter>());
        // The two differ when the part is edited inside an assembly. Then picks have to be tied to
        // that place; otherwise mesh features of the part itself can be picked.
        if (EditingSceneDoc() == SceneDoc())
            filter.Add(MakeCounted<VOxMeshFeatureFilter>());
        else
            QVxAppearanceFilters::AddForPartInPlace(filter, SceneDoc());
        break;
    }
}

std::unique_ptr<WAxDialog> WAxAppearanceInteractor::CreateLegacyDialog()
{
    return std::make_unique<WAxAppearanceCmdBrowserDlg>(this);
}

std::unique_ptr<WAxHostedEditorDlg> WAxAppearanceInteractor::MakeEditor(const Info& info)
{
    return std::make_unique<WAxAppearanceEditorDlg>(this, info);
}

void WAxAppearanceInteractor::InputEventSink(WAxInput& input, WAxEventArgs& args)
{
    constexpr uint32_t kFacesInRectangles = 0x13F;
    // The cast gives null for other events, which go on to the base class unchanged. This one goes
    // there too, after its filter has been added.
    if (auto* const areas = dynamic_cast<WAxSelectAddAreaSelectFilterEventArgs*>(&args);
        areas && SceneDocType() == QOxDocument::PartDocument)
        areas->Add(MakeCounted<QIxFaceFilter>(kFacesInRectangles));
    WAxHostedInteractor::InputEventSink(input, args);
}

void WAxAppearanceInteractor::OnSelect(WAxSelectChangedEventArgs&)
{
    // The preview belongs to the earlier picks, so it ends before these are sorted out.
    CancelPreview();
    const auto* const util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    // A pick is dropped only if the utility is there to tell that it has no surfaces; without it
    // all stay.
    for (const SmartPtr<ZOxSelection>& selection : Selections())
        if (util && util->HasNoSurfaces(selection))
            SelectionSet()->Remove(selection);
    UpdateQuickAccess();
}
