// With what the views of a document begin: their visual style, and the shadows in them. And how the illustration style
// shows it.
#pragma once

#include "KU/SceneOptions.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <optional>

struct ZOxDisplayAppearanceData
{
    ZOxDisplayAppearanceData() = default;
    explicit ZOxDisplayAppearanceData(const KUxSceneOptions& options)
        : visualStyle(options.renderingMode), shadowType(options.shadowType)
    {
    }

    uint32_t visualStyle = KUxSceneOptions::kNoRenderingMode;
    int32_t shadowType = 0;
};

class ZOxUpdateDisplayAppearanceReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ZOxUpdateDisplayAppearanceReq)

public:
    explicit ZOxUpdateDisplayAppearanceReq(const ZOxDisplayAppearanceData& data = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    ZOxDisplayAppearanceData m_data;
};

// What holds for documents that say nothing.
class ZOxVisualStylePreferences : public ZOxPreferenceGroup
{
public:
    ZOxVisualStylePreferences() : ZOxPreferenceGroup(L"Display") {}

    bool IsVisualStyleFromDoc() const { return GetFlag(L"VisualStyleFromDocument", true); } // if that has one
    VisualStyleSettings GetIllustration() const;
    void SetIllustration(const VisualStyleSettings& settings);
};

class ZOxIllustration
{
public:
    static VisualStyleSettings GetSettings(const ZOxSceneDoc* document); // for its views
    static bool AreFromDocument(const ZOxSceneDoc& document);

    // What the user tries out, in place of that; nothing: he has decided.
    static void Preview(const std::optional<VisualStyleSettings>& settings);
};
