// The change requests for the history of a part.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/Pattern.h"

#include <memory>

class QVxPatternReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPatternReq)

public:
    explicit QVxPatternReq(KYxPattern::Definition definition = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxPattern::Definition m_definition;
};

// Puts features into something that holds them.
class QVxGroupFeaturesReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxGroupFeaturesReq)

public:
    enum EGroup : int32_t
    {
        UserFolder = 0,
        Composite = 1,
        ClientFeature = 2,
    };

    explicit QVxGroupFeaturesReq(EGroup group = UserFolder, std::vector<TQuRef<KYxFeature>> features = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    EGroup m_group;
    std::vector<TQuRef<KYxFeature>> m_features;
};

// What was in the folder stays.
class QVxDeleteFolderReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteFolderReq)

public:
    explicit QVxDeleteFolderReq(const TQuRef<KYxBrowserCollector>& folder = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxBrowserCollector> m_folder;
};

// Takes over the bodies of another part: for good, or so that they follow it, with its work features.
class QVxTakeOverBodiesReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxTakeOverBodiesReq)

public:
    explicit QVxTakeOverBodiesReq(std::wstring file = {}, bool isDerived = false);

    JAxResult ValidateInputs(ZOxSceneDoc* document) override; // opens the file, which no transaction could take back
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult Derive(const TQuRef<KYxPart>& part, const std::wstring& reference) const;
    JAxResult Import(const TQuRef<KYxPart>& part) const;

    std::wstring m_file;
    bool m_isDerived;
    TQuRef<KYxPart> m_source;
    std::shared_ptr<const void> m_keepsOpen;
};

// Takes the bodies of derived parts from their files again: of all, or of those that follow one file.
class QVxUpdateDerivedReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxUpdateDerivedReq)

public:
    explicit QVxUpdateDerivedReq(std::wstring file = {});

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::wstring m_file;
    std::vector<std::pair<TQuRef<KYxDerivedOccDataCollector>, TQuRef<KYxPart>>> m_derived; // each with its source
    std::vector<std::shared_ptr<const void>> m_keepsOpen;
};

// Moves the end marker: before a feature, or for an empty one to the end.
class QVxMoveEndReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxMoveEndReq)

public:
    explicit QVxMoveEndReq(const TQuRef<KYxFeature>& feature = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFeature> m_feature;
};
