// The arguments of a feature template while the user gives them.
#pragma once

#include "QvSrv/Placement/ElementMachinery.h"

class QVxInterfaceElementCtx
{
public:
    explicit QVxInterfaceElementCtx(const TQuRef<KYxTemplateArg>& arg) : m_arg(arg) {}
    virtual ~QVxInterfaceElementCtx() = default;

    const TQuRef<KYxTemplateArg>& GetTemplateArg() const { return m_arg; }
    std::wstring Prompt() const;

private:
    TQuRef<KYxTemplateArg> m_arg;
};

class QVxPlacementInterfaceElementCtx : public QVxInterfaceElementCtx
{
public:
    // The feature is that of the template, and has the argument as the one with the index.
    QVxPlacementInterfaceElementCtx(const TQuRef<KYxTemplateFeature>& feature, const TQuRef<KYxTemplateArg>& arg,
                                    size_t index);
    ~QVxPlacementInterfaceElementCtx() override;

    const TQuRef<KYxTemplateFeature>& GetFeature() const { return m_feature; }
    size_t GetStateIndex() const { return m_index; }     // of KYxInstance::SetState
    int32_t GetDisplayId() const { return m_displayId; } // of what stands for it in the display lists of hints
    QVxInterfaceElementMachinery* GetElementMachinery() const { return m_machinery.get(); }

    bool IsActive() const { return m_isActive; } // the user is just asked for it
    void SetActive(bool isActive) { m_isActive = isActive; }
    bool IsSatisfied() const { return m_isSatisfied; }
    void SetSatisfied(bool isSatisfied) { m_isSatisfied = isSatisfied; }

    // What was picked: the element's own set, which takes over what it is given and doesn't keep that set.
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_picks; }
    void GetSelectionSet(SmartPtr<ZOxSelectionSet>& picks) const { picks = m_picks; }
    void SetSelectionSet(const SmartPtr<ZOxSelectionSet>& picks);

private:
    TQuRef<KYxTemplateFeature> m_feature;
    size_t m_index;
    int32_t m_displayId;
    std::unique_ptr<QVxInterfaceElementMachinery> m_machinery;
    SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    bool m_isActive = false;
    bool m_isSatisfied = false;
};

class QVxPlacementInterfaceCtx
{
public:
    using List = std::vector<std::unique_ptr<QVxPlacementInterfaceElementCtx>>;

    explicit QVxPlacementInterfaceCtx(const TQuRef<KYxTemplateFeature>& feature = {});
    ~QVxPlacementInterfaceCtx();

    const TQuRef<KYxTemplateFeature>& GetFeature() const { return m_feature; }
    // In the order of the template's arguments; at the end the table of its sizes, if it has one.
    const List& Elements() const { return m_elements; }
    bool Satisfied() const; // all that the user must give is given

    // Into which the feature goes; empty: the first one of the part.
    const TQuRef<KYxBody>& GetUserSelectedBody() const { return m_body; }
    void SetUserSelectedBody(const TQuRef<KYxBody>& body) { m_body = body; }

    std::vector<KYxTemplateValue> GetValues() const; // without the table's
    int GetSize() const;                             // the row that was chosen there; 0: the template stays as it is
    JAxResult TakeSize();                            // the values of that row, instead of those that were typed
    int GetSizeAsTyped() const;                      // the row whose values are given now; 0: none, or none was chosen
    void SetValues(const std::vector<KYxTemplateValue>& values); // of a feature that is edited

private:
    QVxTableElementMachinery* FindTable() const; // null: it has none

    TQuRef<KYxTemplateFeature> m_feature;
    List m_elements;
    TQuRef<KYxBody> m_body;
};
