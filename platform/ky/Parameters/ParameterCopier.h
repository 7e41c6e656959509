// Parameters that are copies of another document's, and follow them.
#pragma once

#include "Windows/Guid.h"
#include "ky/Component/SourceLink.h"

#include <functional>

class KYxDerivedParameterCopier : public TQuIDed, public KYxSourceLink
{
    TQU_META(KYxDerivedParameterCopier)

public:
    struct Copy
    {
        uint32_t sourceId = 0; // the node in the other document
        std::wstring sourceName{};
        TQuRef<KYxScalar> parameter{};
        JAxGUID sourceBirth{};

        TQuRef<KYxScalar> FindSource(const KYxFragment& fragment) const;
        bool IsSurelyOf(const KYxScalar& source) const; // whatever that is called now, also in a copy of the file
        bool operator==(const Copy&) const = default;
    };

    KYxDerivedParameterCopier();

    std::vector<TQuRef<KYxScalar>> GetParameters() const;
    std::vector<uint32_t> GetSourceParametersNodeIds() const;
    std::vector<std::wstring> GetSourceParameterNames() const;
    // What they would follow in another file: where that is a copy of the one before, the same; else what has their
    // names. Empty where there is none.
    std::vector<TQuRef<KYxScalar>> FindSources(const TQuRef<KYxFragment>& fragment) const;

    // Copies these and no others. One that is known by its name or its number stays, also when the source is another
    // one; those that aren't wanted any more go, unless something needs them: then they are the user's own.
    JAxResult Choose(KYxFragment& fragment, const std::vector<TQuRef<KYxScalar>>& parameters);

    // What has the value of a parameter of the source in the model state that is copied.
    using InState = std::function<TQuRef<KYxScalar>(const TQuRef<KYxScalar>& parameter)>;
    // What can't is broken, and keeps its value. The answer names those that the source has lost since.
    std::wstring Follow(const InState& inState);

private:
    TQuVector<Copy> m_copies{this, "copies"};
};

template <class Archive> void TQuFields(Archive& archive, KYxDerivedParameterCopier::Copy& copy)
{
    archive(copy.sourceId, copy.sourceName, copy.parameter, copy.sourceBirth);
}
