/*
 * Reads, writes and copies the line properties that hang on geometry as attributes, and the
 * defaults that a fragment keeps for new geometry. Get answers empty data where no attribute
 * hangs, and Set makes one only when there is something to keep. The appearance attributes
 * remember their node, so that a change to one of them is reported as a change of that node. New
 * geometry gets its style when SetToDefault passes the one of the fragment on to Set.
 */
#include "ky/Sketch/LineProperties.h"

#include "ky/CopyTranslator.h"
#include "ky/Sketch/Geometry2.h"
#include "ky/Sketch3d/Point3.h"
#include "tqu/ValueImpl.h"

#include <cwchar>

TQU_META_IMPL(KYxAppearanceAttribute, KYxAttribute)
TQU_META_IMPL(KYxLinePropertiesAttribute, KYxAppearanceAttribute)
TQU_META_IMPL(KYxGeomFormattingSuppressedAttribute, KYxAppearanceAttribute)
TQU_META_IMPL(KYxSketchFormattingInfoAttribute, KYxAttribute)

KYxAppearanceAttribute::KYxAppearanceAttribute() = default;
KYxLinePropertiesAttribute::KYxLinePropertiesAttribute() = default;
KYxGeomFormattingSuppressedAttribute::KYxGeomFormattingSuppressedAttribute() = default;
KYxSketchFormattingInfoAttribute::KYxSketchFormattingInfoAttribute() = default;

void KYxAppearanceAttribute::OnMemberChanged()
{
    // The node may still be empty, as Set fills it in only after the attribute has been made.
    // Then, or when the fragment has no owner, there is no one to notify.
    KYxNode* node = m_node.Get().get();
    const TQuRef<KYxFragment> fragment = node ? node->GetFragment() : nullptr;
    if (!fragment || !fragment->GetOwner())
        return;
    KYxNodeEvent event(fragment->GetOwner(), KYxNodeEvent::Changed, *node);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

// --- Of geometry -----------------------------------------------------------------------------------------------------

QVxLinePropertiesData KYxLineProperties::Get(const KYxNode& geometry)
{
    const auto attribute = TQu::FindAttribute<KYxLinePropertiesAttribute>(geometry);
    return attribute ? attribute->GetData() : QVxLinePropertiesData();
}

void KYxLineProperties::Set(KYxNode& geometry, const QVxLinePropertiesData& data)
{
    auto attribute = TQu::FindAttribute<KYxLinePropertiesAttribute>(geometry);
    if (!attribute) {
        // Empty data needs no new attribute. One that hangs already stays and takes the empty
        // data, which Get gives back just as if there were none.
        if (data == QVxLinePropertiesData())
            return;
        attribute = KYxNewAttribute<KYxLinePropertiesAttribute>(geometry, *geometry.GetSegment());
        // OnMemberChanged reports through the node, so it must be set before the data changes
        // below.
        attribute->m_node = TQuRef<KYxNode>(&geometry);
    }
    attribute->m_data = data;
}

void KYxLineProperties::Copy(const KYxNode& from, KYxNode& to, kyx::CopyTranslator* translator)
{
    QVxLinePropertiesData data = Get(from);
    // The number of a line type counts within one document, so the translator has to give the one
    // to use in the target.
    if (data.lineType && translator)
        data.lineType = translator->GetLineType(*data.lineType);
    // This replaces everything: where the source has no properties, those of the target are
    // emptied too.
    Set(to, data);
}

std::wstring KYxLineProperties::Describe(const KYxNode& geometry)
{
    const QVxLinePropertiesData data = Get(geometry);
    std::wstring text;
    wchar_t part[64];
    const auto add = [&](const wchar_t* format, auto... values) {
        // Each format begins with a blank, so the text can follow another one directly, and it
        // stays empty when nothing is set.
        std::swprintf(part, std::size(part), format, values...);
        text += part;
    };
    if (data.color) {
        const uint32_t rgb = ZExToRGB(*data.color);
        // The lowest byte is written first: 0x0000FF gives #FF0000.
        add(L" color #%02X%02X%02X", rgb & 0xFF, rgb >> 8 & 0xFF, rgb >> 16);
    }
    if (data.lineType)
        add(L" type %u", *data.lineType);
    if (data.weight)
        add(L" weight %.6g", *data.weight);
    if (data.scale)
        add(L" scale %.6g", *data.scale);
    return text;
}

// --- Of new geometry -------------------------------------------------------------------------------------------------

TQuRef<KYxSketchFormattingInfoAttribute> KYxLineProperties::GetDefault(const KYxFragment& fragment)
{
    return TQu::FindAttribute<KYxSketchFormattingInfoAttribute>(fragment);
}

KYxSketchFormattingInfoAttribute& KYxLineProperties::NeedDefault(KYxFragment& fragment)
{
    TQuRef<KYxSketchFormattingInfoAttribute> attribute = GetDefault(fragment);
    if (!attribute) {
        attribute = TQuNew<KYxSketchFormattingInfoAttribute>(*fragment.GetSegment());
        TQu::AddAttribute(fragment, *attribute);
    }
    return *attribute;
}

void KYxLineProperties::SetToDefault(KYxNode& geometry)
{
    if (dynamic_cast<const KYxPoint2*>(&geometry) || dynamic_cast<const KYxPoint3*>(&geometry))
        return; // most are just the ends of lines
    const TQuRef<KYxFragment> fragment = geometry.GetFragment();
    // Without a default in the fragment the geometry keeps what it has; a default with empty data
    // empties it.
    if (const auto attribute = fragment ? GetDefault(*fragment) : nullptr)
        Set(geometry, attribute->GetLineStyle());
}

// --- Of sketches -----------------------------------------------------------------------------------------------------

bool KYxLineProperties::IsSuppressed(const KYxNode& sketch)
{
    return bool(TQu::FindAttribute<KYxGeomFormattingSuppressedAttribute>(sketch));
}

void KYxLineProperties::SetSuppressed(KYxNode& sketch, bool isSuppressed)
{
    // Keeps a second attribute from being added, and makes sure that the deletion below has a
    // target.
    if (isSuppressed == IsSuppressed(sketch))
        return;
    if (isSuppressed)
        KYxNewAttribute<KYxGeomFormattingSuppressedAttribute>(sketch, *sketch.GetSegment())->m_node =
            TQuRef<KYxNode>(&sketch);
    else
        TQuRefDeleteTarget(TQu::FindAttribute<KYxGeomFormattingSuppressedAttribute>(sketch));
}
