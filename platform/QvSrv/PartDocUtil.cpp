/*
 * Answers the modeling modules' questions for documents with a single component: it is the shown
 * part and, if it is a KYxPart, the only participant. The one static instance is constructed with
 * the interface's GUID.
 */
#include "QvSrv/PartDocUtil.h"

#include "ky/Part/Part.h"

namespace {
// Our documents have one form of their part.
class PartDocUtil : public QOxPartDocUtil, public TQuStaticInterface
{
public:
    PartDocUtil() : TQuStaticInterface(JAxGuidForQOxPartDocUtil) {}

    bool ExcludesWireBodies(const TQuDatabase&) const override { return false; }
    TQuRef<KYxComponent> GetShownPart(const TQuDatabase& document) const override { return KYxComponent::Of(document); }
    std::vector<TQuRef<KYxPart>> GetParticipants(const TQuDatabase& document) const override
    {
        // The cast gives null for a component that is no part; then the list is empty instead of
        // holding a null.
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document));
        return part ? std::vector{part} : std::vector<TQuRef<KYxPart>>();
    }
};

const PartDocUtil s_partDocUtil;
} // namespace
