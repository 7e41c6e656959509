/*
 * Places a triad on a section and keeps its mini toolbar in step with it. There are two modes,
 * move and rotate, held both as the tool's section rotation flag and as the record's offset mode;
 * SwitchRotation changes the two together, since layout and value zone each read a different one.
 * Clicks on the toolbar are passed to the tool, which decides what they do. A change of mode loads
 * another layout, so the state of the buttons is read before and put back after.
 */
#include "Command/WorkFeature/CGSectionRecord.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/WorkFeature/CGTool.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "Util/UIUtil.h"

using Zone = WAxTriadTypes;
using Toolbar = ZOxMiniToolbar;

namespace {
constexpr wchar_t kMove[] = L"Section_Move", kRotate[] = L"Section_Rotate", kFlip[] = L"Section_Flip";
constexpr wchar_t kQuarter[] = L"Section_Quarter", kThreeQuarter[] = L"Section_ThreeQuarter";
constexpr wchar_t kPlane1[] = L"Section_Plane1", kPlane2[] = L"Section_Plane2";
constexpr wchar_t kCapPreview[] = L"SectionView_ShowCapPreview";

// Outward from the plane, in the middle of what it cuts.
PkGeMatrix3d GetSectionFrame(const PkGePlane& section, const TQuRef<KYxPart>& part)
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    section.getCoordSystem(origin, x, y);
    PkGeMatrix3d frame = PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
    // Without a part there is no box to centre on, and the plane's own origin is used.
    if (!part)
        return frame;
    constexpr double kMargin = 0.1;
    PkGePoint3d lowerLeft, upperRight;
    QVxCGUtil::BBoxToWorkPlane(part->GetBoundingBox(), section, lowerLeft, upperRight, kMargin);
    // The corners are in plane coordinates: from (-1, 0) to (3, 2) the middle is (1, 1), which the
    // frame then carries into the part's space. The argument is worked out with the old frame
    // before setCoordSystem overwrites it.
    return frame.setCoordSystem(frame * (lowerLeft + (upperRight - lowerLeft) / 2), x, y, x.crossProduct(y));
}
} // namespace

// --- The triad -------------------------------------------------------------------------------------------------------

void QVxCGSectionRecord::BuildTriad(const PkGePlane& section, const PkGeMatrix3d& offset)
{
    // GetLayout depends on this mode, so it is set before the triad is built anew.
    SetOffsetMode(true);
    RemoveTriad();
    // Read from the right: the section's frame in the part, then the transform of the occurrence,
    // then the offset.
    const PkGeMatrix3d start =
        offset * QVxUIUtil::GetOccurrenceTransform() * GetSectionFrame(section, GetTool().GetPart());
    StartOffsetTriad(start);
    MoveTriad(start);
    ShowTriad();
}

void QVxCGSectionRecord::OnClickTriad(const WAxTriadZone& zone)
{
    // Clicks count only in rotate mode, on a rotation axis other than the current one, and with a
    // toolbar to show the angle.
    if (!GetTool().IsSectionViewRotation() || zone.action != Zone::AxialRotate || !GetMiniToolbar() ||
        GetTriad()->GetHotZone() == zone.hotZone)
        return;
    // GetValueZone reads the hot zone, so it has to change before the toolbar is refreshed.
    GetTriad()->SetHotZone(zone.hotZone);
    GetTriad()->UpdateTriadGraphics();
    UpdateMiniToolbar(false);
}

Zone::EHotZone QVxCGSectionRecord::GetValueZone() const
{
    return GetTool().IsSectionViewRotation() ? GetTriad()->GetHotZone() : QVxCGTriadRecord::GetValueZone();
}

std::wstring QVxCGSectionRecord::GetValueText() const
{
    const std::wstring text = QVxCGTriadRecord::GetValueText();
    // Only the exact text "0.0" is replaced while rotating; any other text of the base class is
    // passed on unchanged.
    return GetTool().IsSectionViewRotation() && text == L"0.0" ? L"0.00 deg" : text;
}

// --- The toolbar -----------------------------------------------------------------------------------------------------

const wchar_t* QVxCGSectionRecord::GetLayout() const
{
    return IsOffset() ? L"SectionViewCmd_Move" : L"SectionViewCmd_Rotate";
}

void QVxCGSectionRecord::LoadLayout()
{
    QVxCGTriadRecord::LoadLayout();
    // Must follow the loading, since it presses the button that fits the mode in the toolbar just
    // loaded.
    ShowChoice(kMove, kRotate, !IsOffset());
}

bool QVxCGSectionRecord::IsOn(const wchar_t* item, Toolbar::EInfoType info) const
{
    bool isOn = false;
    // False also when there is no toolbar or the item's state can't be read, so the caller needs
    // no test of its own. The order matters: isOn is filled by GetItemInfo and read after it.
    return GetMiniToolbar() && GetMiniToolbar()->GetItemInfo(item, info, isOn) && isOn;
}

void QVxCGSectionRecord::ShowChoice(const wchar_t* first, const wchar_t* second, bool isSecond)
{
    // Sets both buttons, so exactly one of the pair is pressed. Unlike the Update methods, this
    // needs a toolbar to be there.
    GetMiniToolbar()->SetItemInfo(first, Toolbar::Pressed, !isSecond);
    GetMiniToolbar()->SetItemInfo(second, Toolbar::Pressed, isSecond);
}

void QVxCGSectionRecord::UpdateOKContinueButtons(bool showOk, bool showContinue)
{
    if (!GetMiniToolbar())
        return;
    for (const auto& [button, isShown] :
         {std::pair(Toolbar::OkButtonId, showOk), std::pair(Toolbar::ContinueButtonId, showContinue)}) {
        // Both states change together, so a hidden button isn't left enabled.
        GetMiniToolbar()->SetItemInfo(button, Toolbar::Visible, isShown);
        GetMiniToolbar()->SetItemInfo(button, Toolbar::Enabled, isShown);
    }
}

void QVxCGSectionRecord::UpdateCapPreviewButton(bool isChecked)
{
    if (GetMiniToolbar())
        GetMiniToolbar()->SetItemInfo(kCapPreview, Toolbar::Checked, isChecked);
}

void QVxCGSectionRecord::UpdateQurterSwitchButtons(bool show, const bool* isThreeQuarter, const bool* isSecondPlane)
{
    if (!GetMiniToolbar())
        return;
    for (const wchar_t* item : {kQuarter, kThreeQuarter, kPlane1, kPlane2})
        GetMiniToolbar()->SetItemInfo(item, Toolbar::Visible, show);
    // The choices are touched only while the buttons are shown; with show false the pointers are
    // ignored.
    if (show && isThreeQuarter)
        ShowChoice(kQuarter, kThreeQuarter, *isThreeQuarter);
    if (show && isSecondPlane)
        ShowChoice(kPlane1, kPlane2, *isSecondPlane);
}

void QVxCGSectionRecord::OnClicked(const std::wstring& item)
{
    QVxCGTool& tool = GetTool();
    // SwitchRotation itself ignores a click on the current mode. The quarter and plane buttons are
    // tested here instead: OnChangeSectionMode isn't told which of its two buttons was clicked, so
    // a click on the one already pressed must not reach it.
    if (item == kMove || item == kRotate)
        SwitchRotation(item == kRotate);
    else if (item == kFlip)
        tool.OnChangeSectionDirection();
    else if ((item == kQuarter || item == kThreeQuarter) && !IsOn(item.c_str(), Toolbar::Pressed))
        tool.OnChangeSectionMode();
    else if (item == kPlane1 && !IsOn(kPlane1, Toolbar::Pressed))
        tool.OnChangeSectionPlane1();
    else if (item == kPlane2 && !IsOn(kPlane2, Toolbar::Pressed))
        tool.OnChangeSectionPlane2();
}

void QVxCGSectionRecord::OnChecked(const std::wstring& item)
{
    if (item == kCapPreview)
        GetTool().OnCheckCapPreviewButton(IsOn(kCapPreview, Toolbar::Checked));
}

// The other layout shows the same choices.
void QVxCGSectionRecord::SwitchRotation(bool isRotation)
{
    QVxTriadModifier* triad = GetTriad();
    if (!triad || GetTool().IsSectionViewRotation() == isRotation)
        return;
    GetTool().IsSectionViewRotation(isRotation);
    // The inverse of the tool's flag. It is set before GetLayout and LoadLayout are used below,
    // which then work with the new mode.
    SetOffsetMode(!isRotation);
    GetTool().GetValueEntry().GetInertSelectorState(); // has another prompt now

    using namespace QVxTriadDisplayFlag;
    constexpr uint32_t kMoveFlags = ShortArrows | Displacement | Ruler | FadeWhileDragging;
    constexpr uint32_t kRotateFlags = Grips | GripsMoveInwards | DimOthers | PlanesAsBalls;
    // The old mode's flags go first, so that a flag belonging to both modes would still be set
    // afterwards.
    triad->UnsetTriadDisplayFlags(isRotation ? kMoveFlags : kRotateFlags);
    triad->SetTriadDisplayFlags(isRotation ? kRotateFlags : kMoveFlags);
    const Zone::EHotZone zone = isRotation ? Zone::RotateX : Zone::DragZ;
    // Rotating allows the axial rotations and the XY plane and starts at the X axis; moving allows
    // only the drag along Z.
    triad->SelectableTriadSegments(isRotation ? uint32_t(Zone::kAxialRotations | Zone::PlaneXY) : Zone::DragZ);
    triad->SetHotZone(zone);
    triad->UpdateTriadGraphics();
    triad->ApplyDrag(0, zone, false);
    triad->InternalName(isRotation ? "AngleTriad" : "DistantTriad");
    triad->CommandName(GetLayout());

    // Read from the old toolbar before LoadLayout, because the new layout doesn't carry these
    // states over.
    const bool showOk = IsOn(Toolbar::OkButtonId, Toolbar::Visible), isCapShown = IsOn(kCapPreview, Toolbar::Checked);
    const bool hasQuarters = IsOn(kQuarter, Toolbar::Visible);
    const bool isThreeQuarter = IsOn(kThreeQuarter, Toolbar::Pressed), isSecondPlane = IsOn(kPlane2, Toolbar::Pressed);
    LoadLayout();
    // Exactly one of the two is shown: if OK was visible it stays and Continue is hidden,
    // otherwise the reverse.
    UpdateOKContinueButtons(showOk, !showOk);
    UpdateCapPreviewButton(isCapShown);
    // If the quarter buttons were hidden they are hidden again, and the two choices are not
    // restored.
    UpdateQurterSwitchButtons(hasQuarters, &isThreeQuarter, &isSecondPlane);
    UpdateMiniToolbar(false);
}
