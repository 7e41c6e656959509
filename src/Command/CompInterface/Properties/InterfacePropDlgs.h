// The dialogs with the properties of an interface, of a composite of interfaces, and of what came of two that match.
#pragma once

#include "Command/CompInterface/Properties/InterfacePropDlg.h"
#include "Control/ValueEntry/RealEditCtrl.h"

// Its value and its position can be changed.
class QVxAtomicInterfaceDefPropDlg : public QVxInterfacePropDlg
{
public:
    QVxAtomicInterfaceDefPropDlg(const QVxInterfacePropDlgState& state, bool isEditable,
                                 const QOxQueryCompInterface& query, const KYxInterfaceId& id);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void FillRequests(ZOxCompositChangeRequest& requests) override;
    bool IsDefinitionDialog() const override { return true; }

private:
    void InitValue(const QOxQueryCompInterface& query, const KYxInterfaceId& id);

    QVxRealEditCtrl m_value;
    std::wstring m_shownValue;
    uint32_t m_shownPosition = 0;
};

class QVxCompositeInterfaceDefPropDlg : public QVxInterfacePropDlg
{
public:
    QVxCompositeInterfaceDefPropDlg(const QVxInterfacePropDlgState& state, bool isEditable);

    BOOL OnInitDialog() override;

protected:
    void FillRequests(ZOxCompositChangeRequest& requests) override;
    bool IsDefinitionDialog() const override { return true; }
};

class QVxInterfaceResultPropDlg : public QVxInterfacePropDlg
{
public:
    QVxInterfaceResultPropDlg(const QVxInterfacePropDlgState& state, bool isEditable);

    BOOL OnInitDialog() override;

protected:
    bool IsDefinitionDialog() const override { return false; }
};
