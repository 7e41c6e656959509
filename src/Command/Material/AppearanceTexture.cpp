// How the picture of the appearance lies on what is picked, and the preview of it all.
#include "Command/Input/WAxSelect.h"
#include "Command/Material/AdjustAppearanceInteractor.h"
#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOUI/Interaction/Choice.h"
#include "ky/Part/FFColorUtil.h"

#include <algorithm>

namespace {
constexpr wchar_t kMappingItem[] = L"ID_CMOverride_Mapping_Mode";
constexpr wchar_t kAlignmentItem[] = L"ID_CMOverride_Alignment";
constexpr wchar_t kAlignItem[] = L"CMOverride_Mapping_Align";
constexpr const wchar_t* kBodyItems[] = {L"CMOverride_Mapping_Box", L"CMOverride_Mapping_Cylidrical",
                                         L"CMOverride_Mapping_Planar", L"CMOverride_Mapping_Spherical"};
constexpr uint32_t kNobody = WAxInputView::NoView;

using Mapping = WAxAdjustAppearanceInteractor::TextureMappingType;

// Works as a range test because the box, cylindrical, planar and spherical mappings follow one
// another in the enum; a value put among them would count as a mapping of a body too.
bool IsOfBody(int mapping)
{
    return mapping >= Mapping::BoxMapping && mapping <= Mapping::SphericalMapping;
}

// For mappings without an axis the alignment item stays hidden, and a pick of an axis that is
// under way gets ended.
bool HasAxis(int mapping)
{
    return mapping == Mapping::CylindricalMapping || mapping == Mapping::SphericalMapping;
}
} // namespace

// The position of a text in either list is its value: the handlers cast the mapping's position
// straight to TextureMappingType, and MakeTextureParameters calculates with the alignment's. A
// text added or moved here has to match the enum, kTypes and the alignment constants.
void WAxAdjustAppearanceInteractor::MakeTextureInputs()
{
    m_mappingChoice = new WAxChoice(this, L"CMOverride_Mapping_Mode", WAxToken(L"Mapping Options"));
    for (const wchar_t* value : {L"Automatic", L"Box Mapping", L"Cylindrical Mapping", L"Planar Mapping",
                                 L"Spherical Mapping", L"Align Direction"})
        m_mappingChoice->Add(value);
    m_mappingChoice->Set_Old(Automatic, kNobody);
    SynchronizeInputToMTBItem(kMappingItem, m_mappingChoice);

    m_alignmentChoice = new WAxChoice(this, kAlignmentItem, WAxToken(L"Alignment"));
    for (const wchar_t* value : {L"X Alignment", L"Y Alignment", L"Z Alignment", L"Select Axis"})
        m_alignmentChoice->Add(value);
    m_alignmentChoice->Set_Old(0, kNobody);
    SynchronizeInputToMTBItem(kAlignmentItem, m_alignmentChoice);
    for (WAxChoice* choice : {m_mappingChoice, m_alignmentChoice}) {
        choice->Optional(true);
        choice->AllowReselect(true);
    }

    using Edge = QIxEdgeFilter;
    m_axisSelect =
        WAxSelect::MakeFromSelectFactory(WAxSelectFactories::c_strVector, this, WAxSelectFactories::c_strVector);
    // Straight edges and work axes are the two kinds that OnSelectAxis turns into a direction; a
    // kind added here needs a branch there.
    m_axisSelect->SelectionFilter()->Add(
        MakeCounted<Edge>(Edge::Line | Edge::SurfaceBodies | Edge::SurfaceBodiesAmongOthers));
    m_axisSelect->SelectionFilter()->Add(MakeCounted<QVxWorkaxisFilter>());
    m_axisSelect->Prompt(JAxUtil::LoadJAxMessage(MSG_PICK_MAPPING_AXIS));
    m_axisSelect->ApplyBrowserSelectionFixes(); // where the axes of the origin are
    m_axisSelect->DisplayOptions(0);
    m_axisSelect->Optional(true);
}

// --- The preview -----------------------------------------------------------------------------------------------------

Mapping WAxAdjustAppearanceInteractor::GetMappingOf(uint32_t mapType)
{
    switch (mapType) {
    case MeshTextureData::Box:
        return BoxMapping;
    case MeshTextureData::Cylindrical:
        return CylindricalMapping;
    case MeshTextureData::Planar:
        return PlanarMapping;
    case MeshTextureData::Spherical:
        return SphericalMapping;
    // NoMap ends here as well, so AlignDirection can't be got back from a map type: it shares
    // NoMap with Automatic in MakeTextureParameters.
    default:
        return Automatic;
    }
}

VOxTextureTypePrimAttr::TextureParameters
WAxAdjustAppearanceInteractor::MakeTextureParameters(TextureMappingType mapping, int alignment) const
{
    // Indexed directly by the mapping, so the order follows the enum and a new mapping needs its
    // entry here.
    constexpr MeshTextureData::TextureMapType kTypes[] = {MeshTextureData::NoMap,       MeshTextureData::Box,
                                                          MeshTextureData::Cylindrical, MeshTextureData::Planar,
                                                          MeshTextureData::Spherical,   MeshTextureData::NoMap};
    constexpr uint32_t kZAxis = 4;
    VOxTextureTypePrimAttr::TextureParameters parameters;
    parameters.mapType = kTypes[mapping];
    // kChosenAlignment lets the list decide. A hover over the alignments hands in its own number
    // instead, since the list still holds the old one.
    if (alignment == kChosenAlignment)
        alignment = m_alignmentChoice->Get();
    // Axes are numbered in steps of two: X is 0, Y is 2, Z is 4. A custom axis is mapped as Z, and
    // the transform turns Z onto it. With m_customAxis along X the angle is 90 degrees and Z x X
    // gives Y to turn about, which takes Z to X.
    parameters.axis = alignment == kCustomAxis ? kZAxis : uint32_t(2 * alignment);
    // An axis parallel to Z has a zero cross product, and nothing can be turned about that, so the
    // transform stays as it is.
    if (alignment == kCustomAxis && !m_customAxis.isParallelTo(PkGeVector3d::kZAxis))
        parameters.transform.setToRotation(m_customAxis.angleTo(PkGeVector3d::kZAxis),
                                           PkGeVector3d::kZAxis.crossProduct(m_customAxis));
    parameters.isSet = true;
    // Numbers with equal halves lie on the same axis, and the second axis must not lie on the
    // first. With axis 4, a second axis of 4 or 5 becomes (4 + 2) % 6 = 0; with axis 2, one of 2
    // or 3 becomes 4.
    if (parameters.secondAxis / 2 == parameters.axis / 2)
        parameters.secondAxis = (parameters.axis + 2) % 6;
    return parameters;
}

void WAxAdjustAppearanceInteractor::UpdatePreview()
{
    UpdatePreview(TextureMappingType(m_mappingChoice->Get()), kChosenAlignment);
}

void WAxAdjustAppearanceInteractor::UpdatePreview(TextureMappingType mapping, int alignment)
{
    // Comes before the tests below, so that no old preview stays when nothing is picked or no
    // appearance is found.
    CancelPreview();
    // The edited copy wins when it has an instance; otherwise the appearance is looked up by the
    // chosen name.
    Info info(m_editCopy);
    if (Selections().empty() || (!info.instance && !MaterialInfoFromString(GetChosenName(), info)))
        return;
    m_previewName = info.GetUIName();
    // Automatic takes the mapping preview too when a recorded pick was mapped: its parameters then
    // carry NoMap, while the plain appearance preview gets no parameters and couldn't show that
    // the mapping goes.
    const bool wasMapped =
        std::ranges::any_of(m_pickRecords, [](const auto& record) { return IsOfBody(record.second.mapping); });
    if (mapping == AlignDirection)
        GetDispatcher()->BeginAlignDirectionPreview(info, true);
    else if (IsOfBody(mapping) || wasMapped)
        GetDispatcher()->BeginMappingPreview(info, MakeTextureParameters(mapping, alignment));
    else
        GetDispatcher()->BeginAppearancePreview(info);
}

// --- What is offered -------------------------------------------------------------------------------------------------

bool WAxAdjustAppearanceInteractor::FaceHasRotateStyle(const VYxFACE& face)
{
    YIxFFColorData data;
    return YIxFFColorUtil::GetFFColorData(face, YIxColorInfo::OfFace, data) &&
           data.styleName.find(YIxFFColorUtil::kTurned) != std::wstring::npos;
}

// Bodies can be mapped, and the pictures of several faces aligned. An assembly can't do that with its components.
bool WAxAdjustAppearanceInteractor::SetMappingOptions()
{
    // The picks are tallied as faces, bodies and others, and the tally sets both lists and the
    // toolbar. Two faces alone offer the align direction, one face alone offers nothing, and a
    // body offers its mappings even with faces beside it.
    const KUxTavrineAssetPtr appearance = GetStyleData().asset;
    DisplayTextureManipulator(appearance);
    size_t faces = 0;
    bool hasBodies = false, hasOthers = false, isTurned = false;
    PickRecord ofBody;
    // In other documents, or without a texture, nothing is counted, so the first branch below
    // resets both lists and the items are hidden.
    if (SceneDocType() == QOxDocument::PartDocument && !KUxTavrineTextureUtil::GetTextures(appearance).empty()) {
        for (const SmartPtr<ZOxSelection>& pick : Selections()) {
            const auto known = m_pickRecords.find(pick);
            const PickRecord record = known != m_pickRecords.end() ? known->second : PickRecord();
            if (pick->IsA<QIxFaceSelection>()) {
                ++faces;
                isTurned = record.mapping == AlignDirection;
            } else if (pick->IsA<QIxBodySelection>() || IsWholePart(pick)) {
                hasBodies = true;
                // With several bodies the record of the last one fills the lists.
                ofBody = record;
            } else {
                hasOthers = true;
            }
        }
    }
    const bool aligns = faces > 1 && !hasBodies && !hasOthers;
    const int before = m_mappingChoice->Get();
    if (!aligns && !hasBodies) {
        m_mappingChoice->Set_Old(Automatic, kNobody);
        m_alignmentChoice->Set_Old(0, kNobody);
    } else if (aligns && (isTurned || before != AlignDirection)) {
        // Faces that aren't turned leave a choice of AlignDirection alone, so picking one more
        // doesn't undo it; a mapping left over from a body goes back to Automatic.
        m_mappingChoice->Set_Old(isTurned ? AlignDirection : Automatic, kNobody);
    } else if (hasBodies && !IsOfBody(before)) {
        // Runs when the list holds no mapping of a body yet, so one already chosen outlives
        // further picks. Alignment and axis come along, since the alignment may be the custom one,
        // which needs this axis.
        m_mappingChoice->Set_Old(ofBody.mapping, kNobody);
        m_alignmentChoice->Set_Old(ofBody.alignment, kNobody);
        m_customAxis = ofBody.axis;
    }
    // Reads both lists, so it has to follow the changes above.
    EndUnwantedAxis();
    if (!GetToolbar())
        return true;
    const auto offer = [&](const wchar_t* item, bool isOffered) {
        GetToolbar()->SetItemInfo(item, ZOxMiniToolbar::Visible, uint64_t(isOffered));
    };
    for (const wchar_t* item : kBodyItems)
        offer(item, hasBodies);
    offer(kAlignItem, aligns);
    offer(kMappingItem, aligns || hasBodies);
    // Asks the list again, as the branches above may have changed it since before was read.
    offer(kAlignmentItem, hasBodies && HasAxis(m_mappingChoice->Get()));
    return true;
}

// --- What is chosen --------------------------------------------------------------------------------------------------

bool WAxAdjustAppearanceInteractor::OnMappingChoice(WAxEventArgs& args)
{
    if (const auto* hover = dynamic_cast<const WAxChoiceHoverEventArgs*>(&args)) {
        // The list keeps its value during a hover, so the mapping under the pointer goes in as an
        // argument.
        if (hover->IsHoverStart())
            UpdatePreview(TextureMappingType(hover->HoveredValue()), kChosenAlignment);
    } else if (args.Event() == WAxEventArgs::Changed) {
        if (GetToolbar())
            GetToolbar()->SetItemInfo(kAlignmentItem, ZOxMiniToolbar::Visible,
                                      uint64_t(HasAxis(m_mappingChoice->Get())));
        // Going from cylindrical to box, say, while an axis is being picked ends that pick.
        EndUnwantedAxis();
        UpdatePreview();
    }
    return false;
}

bool WAxAdjustAppearanceInteractor::OnAlignmentChoice(WAxEventArgs& args)
{
    const auto mapping = TextureMappingType(m_mappingChoice->Get());
    if (const auto* hover = dynamic_cast<const WAxChoiceHoverEventArgs*>(&args)) {
        // Select Axis has no direction to show until one is picked, so hovering over it leaves the
        // preview alone.
        if (hover->IsHoverStart() && hover->HoveredValue() < kCustomAxis)
            UpdatePreview(mapping, hover->HoveredValue());
    } else if (args.Event() == WAxEventArgs::Changed) {
        // The preview waits for OnSelectAxis, which draws it once the direction is known.
        if (m_alignmentChoice->Get() == kCustomAxis)
            Activate(m_axisSelect);
        else
            UpdatePreview();
        EndUnwantedAxis();
    }
    return false;
}

// Whoever decides for something else than an axis goes on picking what gets the appearance.
void WAxAdjustAppearanceInteractor::EndUnwantedAxis()
{
    const bool isWanted = HasAxis(m_mappingChoice->Get()) && m_alignmentChoice->Get() == kCustomAxis;
    if (ActiveInput() == m_axisSelect && !isWanted)
        Activate(m_select);
}

bool WAxAdjustAppearanceInteractor::OnSelectAxis(WAxEventArgs& args)
{
    if (args.Event() == WAxEventArgs::Activated)
        m_axisSelect->Clear(false, nullptr);
    const auto* change = dynamic_cast<const WAxSelectChangedEventArgs*>(&args);
    if (!change)
        return false;
    const SmartPtr<ZOxSelection> pick = change->NewSelection();
    // Stays zero when the pick is of neither kind or the edge yields no line; the test below then
    // falls back to X Alignment.
    PkGeVector3d axis;
    if (const auto edge = DynamicCast<QIxEdgeSelection>(pick)) {
        if (const auto line = edge->MakeLine(true))
            axis = line->direction();
    } else if (const auto workAxis = DynamicCast<QVxWorkaxisSelection>(pick)) {
        axis = workAxis->GetWorkaxis()->GetDirection();
    }
    if (axis.isZeroLength()) {
        m_alignmentChoice->Set(0);
    } else {
        // Has to be stored first, because the preview reads m_customAxis through
        // MakeTextureParameters.
        m_customAxis = axis;
        UpdatePreview();
    }
    Activate(m_select);
    return false;
}
