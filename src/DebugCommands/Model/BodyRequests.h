// What the debug body command changes in a part: each request does all, or nothing.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Body.h"

#include <vector>

// Repairs bodies that have faults.
class QVxAutoHealReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAutoHealReq)

public:
    explicit QVxAutoHealReq(std::vector<TQuRef<KYxBody>> bodies = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxBody>> m_bodies;
};

// Marks faces with a text. One that is marked keeps the text that it has.
class QVxAddTestFacesReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxAddTestFacesReq)

public:
    static constexpr wchar_t kSets[] = L"com.morvanta.zedadaro.TestObject"; // so their names begin

    explicit QVxAddTestFacesReq(std::wstring text = {}, std::vector<_GeomId> faces = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_text;
    std::vector<_GeomId> m_faces;
};
