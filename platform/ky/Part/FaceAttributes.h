// Texts that tools attach to the faces of a part, in named sets. They are saved and undone with it, and keep to their
// faces as colours do.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "tqu/Database.h"
#include "tqu/Value.h"

#include <vector>

struct KYxFaceAttribute
{
    std::wstring set{}, name{}, value{};

    bool operator==(const KYxFaceAttribute&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxFaceAttribute& attribute)
    {
        archive(attribute.set, attribute.name, attribute.value);
    }
};

class KYxFaceAttributes : public TQuIDed
{
    TQU_META(KYxFaceAttributes)

public:
    KYxFaceAttributes();

    static std::vector<KYxFaceAttribute> Get(const TQuDatabase& database, const VYxFACE& face);
    // To be called in a transaction. What the face has in that set under that name stays.
    static void Add(TQuDatabase& database, const VYxFACE& face, const KYxFaceAttribute& attribute);

private:
    TQuOrderedMap<_GeomId, std::vector<KYxFaceAttribute>> m_attributes{this, "attributes"};
};
