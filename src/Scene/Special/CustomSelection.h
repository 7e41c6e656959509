// Selections of what other modules have added to the model browser. The module says what the selection shows.
#pragma once

#include "QE/ExternalEntry.h"
#include "VOData/FilterItem.h"
#include "VOData/Selection.h"

#include <optional>

class RxCustomSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    using Members = std::vector<SmartPtr<JAxSelection>>;

    explicit RxCustomSelection(const QExAbsPath& path) : VOxSelection({}, {}), m_path(path) {}

    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    void SetSelections(const Members& members) { m_members = members; }

    bool IsThere() const override { return m_path.IsValid(); }
    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool CanDelete() const override;
    bool CanRename() const override { return true; }
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override { return IsEqual(SmartPtr<ZOxSelection>(other)); }
    bool IsComponentOf(const SmartPtr<ZOxSelection>& whole) const override;
    bool IsComponentOf(const SmartPtr<VOxSelection>& whole) const override
    {
        return IsComponentOf(SmartPtr<ZOxSelection>(whole));
    }
    uint32_t HashKey() const override { return 0; } // other classes may lead to the same entry

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<QExExternalEntry> GetEntry() const;

    QExAbsPath m_path;
    Members m_members;
    mutable std::optional<bool> m_canDelete; // once the module has said so
};

// For the modules that make such selections.
struct RxCustomSelFactory
{
    static SmartPtr<VOxSelection> CreateCustomSelection(const QExAbsPath& path);
    // What the selection shows. False when it is of another class.
    static bool SetSelections(const SmartPtr<JAxSelection>& selection, const RxCustomSelection::Members& members);
};

class RxCustomSelectionFilter : public VOxTypeFilterItem
{
public:
    explicit RxCustomSelectionFilter(uint32_t subtypes = 0) : VOxTypeFilterItem(subtypes, true) {}

    using VOxTypeFilterItem::GetString;
    bool GetString(CString& text) override;
    size_t GetCount() override { return 1; }
    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override; // even when it is switched off
};
