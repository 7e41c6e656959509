/*
 * Holds what the states of all annotations share: copying and comparing by their named members,
 * drawing at a scale, and setting text and lines as the drafting standard says. Draw prepares the
 * place and the transform and leaves the contents to the virtual BuildDisplayList, where a state
 * can call AddText and ApplyLeaderStyle. Both go through the virtual getters of the styles, so a
 * class that overrides these changes its letters and lines as well.
 */
#include "Ze/Annotation/DraftingState.h"

#include "VOData/DisplayList.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/TextItem.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <numbers>

TQU_META_IMPL(ZExDraftingState, TQuIDed)

ZExDraftingState::ZExDraftingState() = default;

TQuRef<ZExDraftingState> ZExDraftingState::NewCopy() const
{
    TQuDatabase& database = *TQu::DatabaseOf(this);
    // Made from the meta object, so that the copy has the class of this state and not of the base.
    // The members travel as texts, written and read against the same main segment.
    const auto copy = TQuRefCast<ZExDraftingState>(TQu::NewOf(*GetMeta(), database.TransientSegment()));
    TQu::ReadMembers(*copy, TQu::WriteMembers(*this, database.MainSegment()), database.MainSegment());
    return copy;
}

TQuMemberTexts ZExDraftingState::GetChanges(const ZExDraftingState& other) const
{
    const TQuSegment& segment = TQu::DatabaseOf(this)->MainSegment();
    // Starts with all members of this state and strikes out those that read the same in the other.
    // What is left has the values of this state: 2 here against 3 there leaves 2.
    TQuMemberTexts changes = TQu::WriteMembers(*this, segment);
    for (const auto& [name, text] : TQu::WriteMembers(other, segment))
        if (const auto found = changes.find(name); found != changes.end() && found->second == text)
            changes.erase(found);
    return changes;
}

void ZExDraftingState::Draw(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    // Points keep their places in a frame in which everything is larger.
    ZEx3daPlace enlarged = place;
    // The points shrink by as much as the transform enlarges. At a scale of 2 an anchor at 6 goes
    // to 3 and is drawn at 6 again, while letters 0.3 high come out 0.6 high. The scale must not
    // be zero.
    const auto bring = [&](PkGePoint3d& point) { point = PkGePoint3d() + point.asVector() / place.scale; };
    std::ranges::for_each(enlarged.anchors, bring);
    bring(enlarged.textPoint);
    enlarged.leader = {};
    for (ZExLeaderNodeTree::Node node : place.leader.GetNodes()) {
        bring(node.position);
        enlarged.leader.Add(node);
    }
    enlarged.landing /= place.scale;
    enlarged.secondLanding /= place.scale;
    PkGeMatrix3d larger;
    list.SetTransform(place.frame * larger.setToScaling(place.scale));
    BuildDisplayList(list, enlarged);
}

// --- What the drafting standard says --------------------------------------------------------------------------------

TQuRef<ZExTextStyle> ZExDraftingState::GetTextStyle() const
{
    return ZExDimensionStyleWrapper(TQuRef<TQuIDed>(const_cast<ZExDraftingState*>(this))).GetTextStyle();
}

// That of the first style that the standard offers.
ZExLeaderStyleData ZExDraftingState::GetLeaderStyle() const
{
    const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(this);
    const TQuRef<ZExStandardStyle> standard =
        document ? ZExStandardManager::GetCurrentStandardStyle(*document) : nullptr;
    // The loop returns in its first round. Without a document, a standard or a style in the list,
    // the data keep their defaults.
    if (standard)
        for (const TQuRef<ZOxStyle>& style :
             standard->GetStyleList(ZExLeaderStyle::GetInternalStylesCollectionNameStatic()))
            return TQuRefCast<ZExLeaderStyle>(style)->GetData();
    return {};
}

double ZExDraftingState::GetHeight() const
{
    return GetTextStyle()->GetFontSize();
}

BBox ZExDraftingState::AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look,
                               const PkGePoint2d& point, double scale, bool standsAlone) const
{
    TQuDatabase& database = *TQu::DatabaseOf(this);
    const TQuRef<ZExTextStyle> style = GetTextStyle();
    JOxTextStyleTemplate plainFont = ZExTextStyleUtil::GetFont(style->GetStyleName(), style->GetData());
    plainFont.height *= scale;

    // In the document, since that has the fonts.
    const TQuOwned<KYxString> string(TQuNew<KYxString>(database.TransientSegment()));
    string->SetFormattedText(text);
    KYxTextLook shown = look;
    const VOxTextStyleManager* const fonts = VOxTextStyleManager::Find(database);
    const JOxTextStyleTemplate* const ownFont = fonts ? fonts->Get(text.defaultFont) : nullptr;
    // A text with a known font that differs from the style's keeps its own look; the style fills
    // in only for the others.
    if (!ownFont || ownFont->textStyle == plainFont.textStyle) {
        // What the text doesn't say itself is as in the style too.
        const KYxTextLook usual, ofStyle = ZExTextStyleUtil::GetLook(style->GetData());
        if (look.isColorByLayer) {
            shown.isColorByLayer = ofStyle.isColorByLayer;
            shown.color = ofStyle.color;
        }
        // Both values must be the defaults, since a spacing set by the text itself goes before
        // that of the style.
        if (look.lineSpacingStyle == usual.lineSpacingStyle && look.lineSpacing == usual.lineSpacing) {
            shown.lineSpacingStyle = ofStyle.lineSpacingStyle;
            shown.lineSpacing = ofStyle.lineSpacing;
        }
        // The style has degrees and the string takes radians: 90 becomes about 1.571.
        if (standsAlone)
            string->SetRotationAngle(style->GetRotationAngle() * std::numbers::pi / 180);
    }
    // Formats, look and rotation must all be set before PlaceAt, which reads them from the string.
    string->SetLook(shown);
    BBox box;
    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::PlaceAt(*string, point, plainFont)) {
        if (placed.piece.width <= 0)
            continue;
        const TQuRef<VOxDisplayListItem> item(new ZExTextItem(placed));
        if (!shown.isColorByLayer && shown.color != JOxColor::specialColor2)
            item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(shown.color));
        box.Extend(item->BoundingBox(nullptr));
        list.Add(item);
    }
    // A text that shows nothing still yields a box, shrunk to its point, so that callers such as
    // AddLabel can calculate with its corners.
    return box.IsEmpty() ? BBox({point.x, point.y, 0}, {point.x, point.y, 0}) : box;
}

void ZExDraftingState::AddTwoSided(VOxDisplayList& list, const TQuRef<VOxDisplayList>& drawn, const PkGePoint3d& middle)
{
    drawn->PushAttribute(MakeCounted<VOxTwoSidedPrimAttr>(middle));
    list.Add(drawn);
}

void ZExDraftingState::ApplyLeaderStyle(VOxDisplayListItem& line) const
{
    const ZExLeaderStyleData style = GetLeaderStyle();
    if (!style.isColorByLayer)
        line.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(style.color));
    // A weight for which the display settings have no width adds no attribute, so the line stays
    // as it was.
    if (!style.isLineWeightByLayer) {
        const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(*TQu::DatabaseOf(this));
        const KYxLineWeightDisplay display = settings ? settings->GetLineWeights() : KYxLineWeightDisplay();
        if (const std::optional<float> width = display.GetWidth(style.lineWeight))
            line.PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = *width}));
    }
}

void ZExDraftingState::OnMemberChanged()
{
    // Copies made for a dialog have no annotation, so changing them notifies none.
    if (m_annotation)
        m_annotation->OnStateChanged();
}
