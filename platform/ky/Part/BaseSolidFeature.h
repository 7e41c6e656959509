// A body that was taken over as it is: from a file without history, or from another part.
#pragma once

#include "Windows/Guid.h"
#include "ky/Component/SourceLink.h"
#include "ky/Part/BodyFeature.h"

class KYxBaseSolidFeature : public KYxBodyFeature, public KYxSourceLink
{
    TQU_META(KYxBaseSolidFeature)

public:
    KYxBaseSolidFeature();

    static JAxResult Create(const TQuRef<KYxPart>& part, const VYxBODY& geometry,
                            TQuRef<KYxBaseSolidFeature>* created = nullptr);

    bool IsDerived() const { return !GetSource().empty(); } // it wasn't imported for good
    // The body that it follows there. Of another part than before, its faces get other names: what was made on the old
    // ones is lost, and doesn't take those that have their numbers.
    void SetSourceBody(const KYxBody& body);
    TQuRef<KYxBody> FindSourceBody(const KYxFragment& source) const;
    VYxBODY GetGeometry() const;
    JAxResult SetGeometry(const VYxBODY& geometry); // which the next update shows
    bool HasFacesOf(const VYxBODY& other) const;    // of the source: it is a piece of what was taken, or all of it

    bool MakesBody() const override { return true; }
    bool SavesResult() const override { return false; } // the geometry is saved already
    JAxResult Compute() override;
    std::wstring Describe() const override;

private:
    VYxBODY MakeOwn(const VYxBODY& geometry) const;

    TQuValue<std::string> m_geometry{this, {}, "geometry"};
    TQuValue<uint32_t> m_sourceBody{this, 0, "sourceBody"};     // its node id there
    TQuVector<JAxGUID> m_sourceBirths{this, "sourceBirths"};    // of all bodies that it has followed; see KYxBirths
    TQuValue<uint32_t> m_sourceNumber{this, 0, "sourceNumber"}; // which of them it follows now
};

namespace TransUtil {
// Whether the feature, or what made the body, follows the part from which it came.
bool IsAssociativeImported(const KYxFeature& feature);
bool IsAssociativeImported(const KYxBody& body);
} // namespace TransUtil
