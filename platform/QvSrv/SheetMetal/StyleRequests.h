// What the sheets of sheet-metal rules and of unfold rules ask of the document.
#pragma once

#include "QvSrv/SheetMetal/RuleStylePageData.h"
#include "QvSrv/SheetMetal/UnfoldStylePageData.h"
#include "QvSrv/Style/StyleRequests.h"

class QVxNewSheetMetalRuleStyleRequest : public QVxNewStandardSubStyleRequest<ZUxSheetMetalRuleStyle>
{
public:
    QVxNewSheetMetalRuleStyleRequest(const TQuRef<ZOxStylesCollection>& rules,
                                     const QVxSheetMetalRuleStylePageData& data, const std::wstring& name)
        : QVxNewStandardSubStyleRequest(name, data.GetData())
    {
    }

    // --- For other modules
    TQuRef<ZUxSheetMetalRuleStyle> GetRuleStyle() const { return TQuRefCast<ZUxSheetMetalRuleStyle>(GetStyle()); }
};

// The page data must have its style.
class QVxUpdateSheetMetalRuleStyleRequest : public QVxUpdateStandardSubStyleRequest<ZUxSheetMetalRuleStyle>
{
public:
    QVxUpdateSheetMetalRuleStyleRequest(const TQuRef<ZOxStylesCollection>& rules,
                                        const QVxSheetMetalRuleStylePageData& data, bool renames,
                                        const std::wstring& name)
        : QVxUpdateStandardSubStyleRequest(data.GetRuleStyle(), data.GetData(), renames ? name : std::wstring())
    {
    }
};

class QVxNewSheetMetalUnfoldStyleRequest : public QVxNewStandardSubStyleRequest<ZUxSheetMetalUnfoldStyle>
{
public:
    // With a bend-table file, of which the request holds the values from now on, the tables are those of the file.
    QVxNewSheetMetalUnfoldStyleRequest(const std::wstring& bendTableFile, const std::wstring& name,
                                       const QVxSheetMetalUnfoldStylePageData& data);

    JAxResult ValidateInputs(ZOxSceneDoc*) override { return m_file; }

    // --- For other modules
    TQuRef<ZUxSheetMetalUnfoldStyle> GetUnfoldStyle() const { return TQuRefCast<ZUxSheetMetalUnfoldStyle>(GetStyle()); }

private:
    JAxResult m_file; // how reading it went
};

class QVxUpdateSheetMetalUnfoldStyleRequest : public QVxUpdateStandardSubStyleRequest<ZUxSheetMetalUnfoldStyle>
{
public:
    QVxUpdateSheetMetalUnfoldStyleRequest(bool renames, const TQuRef<ZUxSheetMetalUnfoldStyle>& style,
                                          const QVxSheetMetalUnfoldStylePageData& data, const std::wstring& name)
        : QVxUpdateStandardSubStyleRequest(style, data.GetData(), renames ? name : std::wstring())
    {
    }
};
