/*
 * Answers for a face whether a hole feature made it, and with which sizes. The feature's number is
 * read from the name of the face and looked up in the component.
 */
#include "ky/Part/HoleFactory.h"

#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {
class HoleFactory : public QOxHoleFactory, public TQuStaticInterface
{
public:
    HoleFactory() : TQuStaticInterface(JAxGuidForQOxHoleFactory) {}

    std::optional<QOxHoleInfo> GetHoleInfo(const VYxFACE& face, const KYxComponent& component) const override
    {
        const auto hole = TQuRefCast<KYxSolidFeature>(component.GetFeature(GetOriginalFeature(face)));
        if (!hole || hole->GetShape() != KYxSolidFeature::EShape::Hole)
            return {};
        return QOxHoleInfo{hole->HasCounterbore() ? QOxHoleInfo::Counterbored : QOxHoleInfo::Drilled,
                           hole->GetHoleSizes()};
    }

private:
    // Of a copy the feature that was repeated: "5.2:3.side" is the side of 3 in the second copy that 5 made.
    static uint32_t GetOriginalFeature(const VYxFACE& face)
    {
        if (!face)
            return 0;
        const std::string name = face.GetId().text;
        if (name.empty())
            return 0;
        // Leaves out the first character and all from the first '~' on, so that a ':' behind it
        // can't be taken for that of a copy.
        const std::string own(name.begin() + 1, std::find(name.begin() + 1, name.end(), '~'));
        // The last ':' counts, so a copy of a copy also leads to the innermost feature. The
        // conversion stops at the '.': "3.side" gives 3.
        const size_t copied = own.rfind(':');
        return uint32_t(std::strtoul(own.c_str() + (copied == std::string::npos ? 0 : copied + 1), nullptr, 10));
    }
};

const HoleFactory s_holeFactory;
} // namespace
