// A body that was taken over as it is: from a file without history, or from another part.
#pragma once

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
    uint32_t GetSourceBody() const { return m_sourceBody; } // the node id that its body has there
    void SetSourceBody(uint32_t id) { m_sourceBody = id; }
    // The same of the work features that were taken over with it. 0: an older file knows only their names.
    uint32_t GetSourceOf(const KYxNode& work) const;
    void SetSourceOf(const KYxNode& work, uint32_t id) { m_workSources.Set(work.GetNodeId(), id); }
    VYxBODY GetGeometry() const;
    JAxResult SetGeometry(const VYxBODY& geometry); // which the next update shows

    bool MakesBody() const override { return true; }
    bool SavesResult() const override { return false; } // the geometry is saved already
    JAxResult Compute() override;
    std::wstring Describe() const override;

private:
    TQuValue<std::string> m_geometry{this, {}, "geometry"};
    TQuValue<uint32_t> m_sourceBody{this, 0, "sourceBody"};
    TQuOrderedMap<uint32_t, uint32_t> m_workSources{this, "workSources"}; // by the numbers that they have here
};

namespace TransUtil {
// Whether the feature, or what made the body, follows the part from which it came.
bool IsAssociativeImported(const KYxFeature& feature);
bool IsAssociativeImported(const KYxBody& body);
} // namespace TransUtil
