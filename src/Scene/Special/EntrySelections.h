// Selections of entries of the model browser that nothing in the scene stands for.
#pragma once

#include "JuSrv/3DPrintMgr.h"
#include "KU/Selection.h"

// They can't be deleted or renamed.
class QVxEntrySelection : public ZOxSelection
{
public:
    bool IsThere() const override { return m_path.IsValid(); }
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;

protected:
    explicit QVxEntrySelection(const QExAbsPath& path) : m_path(path) {}

    const QExAbsPath& GetPath() const { return m_path; }

private:
    QExAbsPath m_path;
};

// What a document keeps for 3D printing.
class QVx3DPrinterDocSelection : public QVxEntrySelection
{
public:
    static constexpr int32_t SelectionTypeID() { return 506; }

    QVx3DPrinterDocSelection(const TQuRef<JUx3DPrintMgr>& manager, const QExAbsPath& path)
        : QVxEntrySelection(path), m_manager(manager)
    {
    }
    static JAxSelection* GenerateFromTarget(KUxPathedObject object); // null when the browser doesn't show it

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return SelectionTypeID(); }

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<JUx3DPrintMgr> m_manager;
};

// A client feature that has no selection of its own.
class QIxDummyClientFeatureSelection : public QVxEntrySelection
{
public:
    static constexpr int32_t SelectionTypeID() { return 675; }

    explicit QIxDummyClientFeatureSelection(const QExAbsPath& path) : QVxEntrySelection(path) {}

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return SelectionTypeID(); }
};
