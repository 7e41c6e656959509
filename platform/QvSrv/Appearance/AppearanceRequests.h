// Changes of what a model shows: each gives something an appearance, or takes its own away. The appearance may be one
// that only a library has; it comes into the document in the same undo step.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/FFColorUtil.h"

// The base of all, which can paint anything.
class QVxPaintReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPaintReq)

public:
    // The name is that of an appearance; empty, or the text of MSG_QV_AS_FEATURE or MSG_QV_NO_OWN_APPEARANCE: none of
    // its own. Without a library it is looked for in the one that is selected.
    explicit QVxPaintReq(std::wstring appearance = {}, std::vector<KYxPaintTarget> targets = {},
                         std::wstring libraryId = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    const std::vector<KYxPaintTarget>& GetTargets() const { return m_targets; }

private:
    JAxResult FindPaint(ZOxSceneDoc& document, KYxPaint& paint) const;

    std::wstring m_appearance, m_libraryId;
    std::vector<KYxPaintTarget> m_targets;
};

// Beside an appearance its name may be one of the keys of YIxFFColorUtil: the faces then show that of what is around
// them, whatever their features have.
class QVxFaceColorReq : public QVxPaintReq
{
    DECLARE_DYNCREATE(QVxFaceColorReq)

public:
    static constexpr const wchar_t* c_strRotateStyleSuffix = YIxFFColorUtil::kTurned;

    explicit QVxFaceColorReq(std::wstring appearance = {}, const std::vector<VYxFACE>& faces = {});
    QVxFaceColorReq(std::wstring appearance, const std::vector<_GeomId>& faces);

    void SetAlignFaces(bool align) { m_aligns = align; } // the picture runs alike on all of them

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    bool m_aligns = false;
};

// Gives the whole part an appearance; with the flag it shows that of its material again.
class QVxColorChangeReq : public QVxPaintReq
{
    DECLARE_DYNCREATE(QVxColorChangeReq)

public:
    explicit QVxColorChangeReq(const TQuRef<ZOxRenderingStyle>& style = {}, bool asMaterial = false);
};

// How pictures come onto bodies.
class QVxTextureMappingReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxTextureMappingReq)

public:
    explicit QVxTextureMappingReq(std::vector<TQuRef<KYxBody>> bodies = {}, const KYxTextureMapping& mapping = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxBody>> m_bodies;
    KYxTextureMapping m_mapping;
};
