// The change requests for the model states of a document. The transcript knows them by their names.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Representation.h"

class QVxCreateLODRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateLODRequest)

public:
    explicit QVxCreateLODRequest(const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

class QVxActivateLODRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxActivateLODRequest)

public:
    explicit QVxActivateLODRequest(const std::wstring& name = {}); // also that of the primary one

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
};

// Open assemblies that use the model state follow.
class QVxRenameLODRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameLODRequest)

public:
    explicit QVxRenameLODRequest(const std::wstring& name = {}, const std::wstring& newName = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name, m_newName;
};

class QVxDeleteLODRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteLODRequest)

public:
    // By the document that uses the model state: the ids of the components that do. There are none where it only takes
    // bodies or parameters.
    using References = std::vector<std::pair<ZOxSceneDoc*, std::vector<uint32_t>>>;

    explicit QVxDeleteLODRequest(const std::vector<std::wstring>& names = {}, ZOxSceneDoc* document = nullptr);

    // False when the document is in that state, or another open one uses it.
    static bool CanBeDeleted(const ZOxModelState& state, References& references);

    const std::vector<std::wstring>& GetRepNames() const { return m_names; }
    void AddRepName(const std::wstring& name, ZOxSceneDoc* document); // nothing for another document than its own

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<std::wstring> m_names;
    ZOxSceneDoc* m_document;
};
