// The appearances that faces have by themselves, for those who know nothing but the face.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/Part.h"

struct YIxColorInfo
{
    enum EColorType : uint16_t
    {
        Any = 0,       // whatever the face has: its own, or else its feature's
        OfFeature = 1, // of the feature that made it
        OfFace = 2,
    };

    EColorType type = Any;
    std::wstring styleName{}; // with QVxFaceColorReq::c_strRotateStyleSuffix when its picture is turned

    bool operator==(const YIxColorInfo&) const = default;
};
using YIxFFColorData = YIxColorInfo;

// A feature that is to get an appearance.
struct FFColorData
{
    YIxColorInfo color{};
    TQuRef<KYxPart> part{};
    TQuRef<KYxFeature> feature{};
};

class YIxFFColorUtil
{
public:
    static constexpr wchar_t kTurned[] = L"_Rotated90"; // after the name of a style whose picture is turned
    // In place of a style: what the face shows instead of the appearance of its feature.
    static constexpr wchar_t kAsBody[] = L"As Body";
    static constexpr wchar_t kAsPart[] = L"As Part";
    static constexpr wchar_t kAsSurface[] = L"As Application Surface Color";

    static std::wstring GetName(const KYxPaint& paint);
    static KYxPaint FindPaint(const TQuDatabase& database, const std::wstring& name); // empty: there is none such

    static TQuRef<KYxBody> GetBody(const VYxENTITY& entity); // to which it belongs; empty when there is none

    // False when the face has none of that type.
    static bool GetFFColorData(const VYxFACE& face, int type, YIxFFColorData& data);
};
