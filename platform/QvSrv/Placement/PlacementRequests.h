// The change requests that store and place feature templates, and change what was placed.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Template/TemplateFeature.h"

// Writes a template into the file.
class QVxStoreTemplateReq : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxStoreTemplateReq)

public:
    explicit QVxStoreTemplateReq(std::wstring file = {}, KYxTemplateFeature::Choice choice = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_file;
    KYxTemplateFeature::Choice m_choice;
};

class QVxPlaceTemplateReqBase : public ZOxChangeRequest
{
public:
    const TQuRef<KYxTemplateFeature>& GetFeature() const { return m_feature; } // that it has made or changed

protected:
    QVxPlaceTemplateReqBase(JAxStringResource identity, std::vector<KYxTemplateValue> values,
                            const TQuRef<KYxTemplateFeature>& feature, int size);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    std::vector<KYxTemplateValue> m_values; // one for each argument of the template, in their order
    TQuRef<KYxTemplateFeature> m_feature;
    int m_size; // see QVxTooformUtil::ChooseSize; 0: no other one
};

// Places the template that the file holds.
class QVxPlaceTemplateReq : public QVxPlaceTemplateReqBase
{
    DECLARE_DYNCREATE(QVxPlaceTemplateReq)

public:
    explicit QVxPlaceTemplateReq(std::wstring file = {}, std::vector<KYxTemplateValue> values = {},
                                 const TQuRef<KYxBody>& body = {}, int size = 0);
    ~QVxPlaceTemplateReq() override;

    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // reads the file
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_file;
    TQuRef<KYxBody> m_body;
    std::unique_ptr<ZOxSceneDoc> m_template;
};

// Gives a placed one other picks and values.
class QVxEditTemplateReq : public QVxPlaceTemplateReqBase
{
    DECLARE_DYNCREATE(QVxEditTemplateReq)

public:
    explicit QVxEditTemplateReq(const TQuRef<KYxTemplateFeature>& feature = {},
                                std::vector<KYxTemplateValue> values = {}, int size = 0);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
};
