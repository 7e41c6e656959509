// Steps of the history that hold others: the browser shows these below them.
#pragma once

#include "Windows/Guid.h"
#include "ky/Part/Feature.h"

class KYxBaseSolidFeature;
class KYxGeometry3;
class KYxPart;

class KYxBrowserCollector : public KYxFeature
{
    TQU_META(KYxBrowserCollector)

public:
    KYxBrowserCollector();

    std::vector<TQuRef<KYxNode>> GetChildren() const; // in their order
    bool Holds(const KYxNode& node) const;            // itself, or in something that it holds
    void Add(const TQuRef<KYxNode>& node);            // takes it out of any other
    void Remove(const TQuRef<KYxNode>& node);
    void SetChildren(const std::vector<TQuRef<KYxNode>>& children) { SetDependencies(children); }
    std::vector<TQuRef<KYxFeature>> GetFeatures() const; // all that make something, of those in it too

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override; // without all that it holds
    JAxResult Compute() override { return {}; }
    std::wstring Describe() const override;

protected:
    JAxResult DeleteContents() override;
    virtual const wchar_t* GetKind() const { return L"folder"; }
    void OnDependencyChanged() override {} // it holds its children, and makes nothing of them
};

// The user's own, for steps of the history, components of an assembly, and other such folders. Deleting it leaves what
// is in it. See KYxBrowserOrder.
class KYxUserBrowserFolder : public KYxBrowserCollector
{
    TQU_META(KYxUserBrowserFolder)

public:
    KYxUserBrowserFolder();

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>&) const override { return false; }

protected:
    JAxResult DeleteContents() override { return {}; }
};

// Features that were made as one: a pick on what one of them made takes them all.
class KYxCompositeFeature : public KYxBrowserCollector
{
    TQU_META(KYxCompositeFeature)

public:
    KYxCompositeFeature();

    const JAxGUID& GetTemplateGUID() const { return m_template; } // the kind of feature; null for most
    void SetTemplateGUID(const JAxGUID& guid) { m_template = guid; }

protected:
    const wchar_t* GetKind() const override { return L"composite"; }

private:
    TQuValue<JAxGUID> m_template{this, {}, "template"};
};

// A solid that came from a file.
class KYxBaseSolidCollector : public KYxBrowserCollector
{
    TQU_META(KYxBaseSolidCollector)

public:
    KYxBaseSolidCollector();

    TQuRef<KYxBaseSolidFeature> GetFeature() const; // that made it; other features may have been put beside it

protected:
    const wchar_t* GetKind() const override { return L"base solid"; }
};

// All that came from one file: its solids in folders of their own, and its surfaces.
class KYxImportFileObjectCollector : public KYxBrowserCollector
{
    TQU_META(KYxImportFileObjectCollector)

public:
    KYxImportFileObjectCollector();

    TQuRef<KYxBaseSolidFeature> GetCompositeBaseFeature() const; // of the surfaces; empty without any

protected:
    const wchar_t* GetKind() const override { return L"import"; }
};

// What a part has taken over from another one, which it follows.
class KYxDerivedOccDataCollector : public KYxCompositeFeature
{
    TQU_META(KYxDerivedOccDataCollector)

public:
    KYxDerivedOccDataCollector();

    TQuRef<KYxBaseSolidFeature> GetDerivedFeature() const; // the first
    std::wstring GetLostFile() const;                      // of that other part; empty while it is there

    // The plane, axis or point there that one here follows; empty when the other part has lost it, or is another one
    // than before.
    TQuRef<KYxGeometry3> FindSourceOf(const KYxGeometry3& work, const KYxPart& source) const;
    void SetSourceOf(const KYxGeometry3& work, const KYxGeometry3& source);

    struct WorkSource
    {
        uint32_t id = 0; // the node in the other part
        JAxGUID birth{}; // see KYxBirths

        bool operator==(const WorkSource&) const = default;
    };

protected:
    const wchar_t* GetKind() const override { return L"derived part"; }

private:
    TQuOrderedMap<uint32_t, WorkSource> m_workSources{this, "workSources"}; // by the numbers that they have here
};

template <class Archive> void TQuFields(Archive& archive, KYxDerivedOccDataCollector::WorkSource& source)
{
    archive(source.id, source.birth);
}
