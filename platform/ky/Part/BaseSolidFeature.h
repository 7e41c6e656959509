// A body that was taken over as it is: from a file without history, or from another part.
#pragma once

#include "ky/Part/BodyFeature.h"

class KYxBaseSolidFeature : public KYxBodyFeature
{
    TQU_META(KYxBaseSolidFeature)

public:
    KYxBaseSolidFeature();

    static JAxResult Create(const TQuRef<KYxPart>& part, const VYxBODY& geometry,
                            TQuRef<KYxBaseSolidFeature>* created = nullptr);

    // The whole path of the part that it follows. Empty for what was imported for good.
    bool IsDerived() const { return !m_source->empty(); }
    const std::wstring& GetSource() const { return m_source; }
    void SetSource(const std::wstring& file) { m_source = file; }
    uint32_t GetSourceBody() const { return m_sourceBody; } // the node id that its body has there
    void SetSourceBody(uint32_t id) { m_sourceBody = id; }
    VYxBODY GetGeometry() const;
    JAxResult SetGeometry(const VYxBODY& geometry); // another version of the same body

    bool MakesBody() const override { return true; }
    bool SavesResult() const override { return false; } // the geometry is saved already
    JAxResult Compute() override;
    std::wstring Describe() const override;

private:
    TQuValue<std::string> m_geometry{this, {}, "geometry"};
    TQuValue<std::wstring> m_source{this, {}, "source"};
    TQuValue<uint32_t> m_sourceBody{this, 0, "sourceBody"};
};

namespace TransUtil {
// Whether the feature, or what made the body, follows the part from which it came.
bool IsAssociativeImported(const KYxFeature& feature);
bool IsAssociativeImported(const KYxBody& body);
} // namespace TransUtil
