// Parameters that are copies of another document's, and follow them.
#pragma once

#include "Windows/Guid.h"
#include "ky/Component/DesignUnit.h"

#include <functional>

class KYxDerivedParameterCopier : public TQuIDed
{
    TQU_META(KYxDerivedParameterCopier)

public:
    struct Copy
    {
        uint32_t sourceId = 0; // the node in the other document
        std::wstring sourceName{};
        TQuRef<KYxScalar> parameter{};
        JAxGUID sourceBirth{}; // null in older files

        TQuRef<KYxScalar> FindSource(const KYxFragment& fragment) const;
        bool operator==(const Copy&) const = default;
    };

    KYxDerivedParameterCopier();

    // Its file, seen from the document's own one if that exists.
    const std::wstring& GetSource() const { return m_file; }
    void SetSource(const std::wstring& file) { m_file = file; }
    uint32_t GetModelState() const { return m_modelState; } // of the source; 0: the primary one
    void SetModelState(uint32_t repId) { m_modelState = repId; }

    // Empty while the file is missing. The other document stays open as long as there are copies of it.
    const TQuRef<KYxDesignUnit>& GetSourceUnit() const { return m_source; }
    void Resolve(const TQuRef<KYxDesignUnit>& source, std::shared_ptr<const void> keepsOpen);

    std::vector<TQuRef<KYxScalar>> GetParameters() const;
    std::vector<uint32_t> GetSourceParametersNodeIds() const;
    std::vector<std::wstring> GetSourceParameterNames() const;

    // Copies these and no others. One that is known by its name or its number stays, also when the source is another
    // one; those that aren't wanted any more go, unless something needs them: then they are the user's own.
    JAxResult Choose(KYxFragment& fragment, const std::vector<TQuRef<KYxScalar>>& parameters);

    // What has the value of a parameter of the source in the model state that is copied.
    using InState = std::function<TQuRef<KYxScalar>(const TQuRef<KYxScalar>& parameter)>;
    void Follow(const InState& inState); // what can't is broken, and keeps its value

private:
    TQuValue<std::wstring> m_file{this, {}, "file"};
    TQuValue<uint32_t> m_modelState{this, 0, "modelState"};
    TQuVector<Copy> m_copies{this, "copies"};
    TQuValue<TQuRef<KYxDesignUnit>> m_source{this}; // of another document: never saved
    TQuValue<std::shared_ptr<const void>> m_keepsOpen{this};
};

template <class Archive> void TQuFields(Archive& archive, KYxDerivedParameterCopier::Copy& copy)
{
    archive(copy.sourceId, copy.sourceName, copy.parameter);
    archive.Later(copy.sourceBirth);
}
