// Features that applications make for themselves: to the user, what belongs to one is a single step of the history.
#pragma once

#include "ky/Browser/BrowserCollector.h"
#include "ky/Sketch3d/Geometry3.h"
#include "tqu/Interface.h"

class KYxComponent;

class KYxClientFeature : public KYxBrowserCollector
{
    TQU_META(KYxClientFeature)

public:
    KYxClientFeature();

    // The elements stay what they are. None of them may belong to another client feature.
    static JAxResult Create(const TQuRef<KYxComponent>& component, const std::vector<TQuRef<KYxNode>>& elements,
                            TQuRef<KYxClientFeature>* created = nullptr);
    // Also of what is held by one of its elements. Empty when the node belongs to none.
    static TQuRef<KYxClientFeature> GetOwner(const KYxNode& element);

    std::vector<TQuRef<KYxNode>> GetElements() const { return GetChildren(); } // that still exist

    static bool IsNonEditableElement(const KYxNode& feature) { return feature.HasState(KYxGeometry3::OfClient); }

    virtual void OnElementRemoved() {} // the user has deleted one of its steps

protected:
    const wchar_t* GetKind() const override { return L"client feature"; }
};

// Leads from a document to the client features of its component.
class QOxClientFeature : public QOxInterface
{
public:
    virtual TQuRef<KYxClientFeature> GetOwner(const TQuRef<KYxFeature>& element) const = 0;
    virtual bool IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const = 0;
    // Whether a step that belongs to the client feature can be repeated in a pattern.
    virtual bool CanBeInPattern(const TQuRef<KYxFeature>& /*element*/, const TQuRef<KYxClientFeature>& /*owner*/) const
    {
        return true;
    }
};
constexpr JAxGUID JAxGuidForQOxClientFeature = JAxGUID::FromName("QOxClientFeature");

class KYxClientFeatureInterface : public QOxClientFeature, public TQuInterface
{
public:
    explicit KYxClientFeatureInterface(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxClientFeature) {}

    TQuRef<KYxClientFeature> GetOwner(const TQuRef<KYxFeature>& element) const override;
    bool IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const override;
};
