// What the part modeling modules know about documents and bodies of parts.
#pragma once

#include "tqu/Interface.h"

class KYxBody;
class KYxFeature;
class KYxComponent;
class KYxPart;

class QOxPartDocUtil : public QOxStaticInterface
{
public:
    virtual bool ExcludesWireBodies(const TQuDatabase& document) const = 0; // from picks of whole bodies
    // Where a document has several forms of its part: the one that it shows.
    virtual TQuRef<KYxComponent> GetShownPart(const TQuDatabase&) const { return {}; }
    virtual std::vector<TQuRef<KYxPart>> GetParticipants(const TQuDatabase&) const { return {}; } // all its forms
};

constexpr JAxGUID JAxGuidForQOxPartDocUtil = JAxGUID::FromName("QOxPartDocUtil");

class QOxBodyManagerUtil : public QOxStaticInterface
{
public:
    virtual bool IsTruncated(const KYxBody& body) const = 0; // it comes later in the history than what is seen
};

constexpr JAxGUID JAxGuidForQOxBodyManagerUtil = JAxGUID::FromName("QOxBodyManagerUtil");

class QOxFeatExtLibUtil : public QOxStaticInterface
{
public:
    virtual bool CanDelete(const KYxFeature& baseFeature) const = 0; // while the surfaces of its part are repaired
};

constexpr JAxGUID JAxGuidForQOxFeatExtLibUtil = JAxGUID::FromName("QOxFeatExtLibUtil");
