// Features that applications make for themselves: to the user, what belongs to one is a single step of the history.
#pragma once

#include "ky/Geometry3.h"
#include "tqu/Interface.h"

class KYxComponent;

class KYxClientFeature : public KYxFeature
{
    TQU_META(KYxClientFeature)

public:
    KYxClientFeature();

    // The elements stay what they are. None of them may belong to another client feature.
    static JAxResult Create(const TQuRef<KYxComponent>& component, const std::vector<TQuRef<KYxNode>>& elements,
                            TQuRef<KYxClientFeature>* created = nullptr);
    static TQuRef<KYxClientFeature> GetOwner(const KYxNode& element); // empty when the node belongs to none

    std::vector<TQuRef<KYxNode>> GetElements() const; // that still exist

    JAxResult Compute() override { return {}; } // its elements do it
    std::wstring Describe() const override;

    static bool IsNonEditableElement(const KYxGeometry3& feature) { return feature.HasState(KYxGeometry3::OfClient); }
};

// Leads from a document to the client features of its component.
class QOxClientFeature : public QOxInterface
{
public:
    virtual TQuRef<KYxClientFeature> GetOwner(const TQuRef<KYxFeature>& element) const = 0;
    virtual bool IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const = 0;
};
constexpr JAxGUID JAxGuidForQOxClientFeature = JAxGUID::FromName("QOxClientFeature");

class KYxClientFeatureInterface : public QOxClientFeature, public TQuInterface
{
public:
    explicit KYxClientFeatureInterface(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxClientFeature) {}

    TQuRef<KYxClientFeature> GetOwner(const TQuRef<KYxFeature>& element) const override;
    bool IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const override;
};
