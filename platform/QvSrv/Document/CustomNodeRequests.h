// Requests for the entries that other modules have added to the model browser.
#pragma once

#include "QE/ExternalEntry.h"
#include "ZOSrv/ChangeRequest.h"

// The transcript names the entry by the labels that lead to it.
class QVxCustomNodeRequest : public ZOxChangeRequest
{
public:
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    QVxCustomNodeRequest(uint32_t identity, const TQuRef<QExExternalEntry>& entry);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    const TQuRef<QExExternalEntry>& GetEntry() const { return m_entry; }

private:
    TQuRef<QExExternalEntry> m_entry;
    std::vector<std::wstring> m_labels; // below the top of the browser
};

class QVxDeleteCustomNodeRequest : public QVxCustomNodeRequest
{
    DECLARE_DYNCREATE(QVxDeleteCustomNodeRequest)

public:
    explicit QVxDeleteCustomNodeRequest(const TQuRef<QExExternalEntry>& entry = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;
};

class QVxRenameCustomNodeRequest : public QVxCustomNodeRequest
{
    DECLARE_DYNCREATE(QVxRenameCustomNodeRequest)

public:
    explicit QVxRenameCustomNodeRequest(const TQuRef<QExExternalEntry>& entry = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};
