/*
 * Turns the appearance of a face, or of the feature that made it, into a name, and such a name
 * back into an appearance. GetFFColorData looks up the paint and passes it to GetName; FindPaint
 * goes the other way with the same fixed texts and the same suffix, so the two must be changed
 * together.
 */
#include "ky/Part/FFColorUtil.h"

#include "Vy-Qoj/Topology.h"

namespace {
KYxPaintTarget TargetOf(const VYxFACE& face, int type)
{
    return type == YIxColorInfo::OfFeature ? KYxPaintTarget{.node = vyx::get_feature(face)} : KYxPaintTarget::Of(face);
}
} // namespace

bool YIxFFColorUtil::GetFFColorData(const VYxFACE& face, int type, YIxFFColorData& data)
{
    const TQuRef<KYxBody> body = GetBody(face);
    if (!body)
        return false;
    // The face comes before its feature, so for Any its own paint wins. The type reported is the
    // one that was found, not the one asked for.
    for (const auto each : {YIxColorInfo::OfFace, YIxColorInfo::OfFeature}) {
        const KYxPaint paint = type == YIxColorInfo::Any || type == each
                                   ? KYxAppearances::Get(*TQu::DatabaseOf(body), TargetOf(face, each))
                                   : KYxPaint();
        if (!paint.IsEmpty()) {
            data = {each, GetName(paint)};
            return true;
        }
    }
    return false;
}

std::wstring YIxFFColorUtil::GetName(const KYxPaint& paint)
{
    switch (paint.kind) {
    case KYxPaint::AsBody:
        return kAsBody;
    case KYxPaint::AsPart:
        return kAsPart;
    case KYxPaint::AsSurface:
        return kAsSurface;
    case KYxPaint::TurnedStyle:
        return paint.style ? paint.style->GetStyleName() + kTurned : std::wstring();
    default:
        return paint.style ? paint.style->GetStyleName() : std::wstring();
    }
}

KYxPaint YIxFFColorUtil::FindPaint(const TQuDatabase& database, const std::wstring& name)
{
    for (const auto& [key, kind] :
         {std::pair(kAsBody, KYxPaint::AsBody), {kAsPart, KYxPaint::AsPart}, {kAsSurface, KYxPaint::AsSurface}})
        if (name == key)
            return {{}, kind};
    const auto find = [&](const std::wstring& style) {
        return TQuRefCast<ZOxRenderingStyle>(
            KUxStylesManager::FindStyle(database, {KUxStylesManager::c_RenderingCollection, style}, StylesOfDocument));
    };
    // The full name is tried first, so a style whose own name ends in the suffix is found as it
    // stands.
    if (const TQuRef<ZOxRenderingStyle> style = find(name))
        return {style};
    // std::size counts the terminating null too, hence the + 1: Oak_Rotated90 has 13 characters,
    // and 13 - 11 + 1 leaves the 3 of Oak.
    return name.ends_with(kTurned)
               ? KYxPaint{find(name.substr(0, name.size() - std::size(kTurned) + 1)), KYxPaint::TurnedStyle}
               : KYxPaint();
}
