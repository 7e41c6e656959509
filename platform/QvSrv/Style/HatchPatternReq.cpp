/*
 * Puts hatch patterns, and the choice of those on offer, into the document's hatch pattern
 * manager. Both requests carry their data by value and pass it on in _Execute. ExchangeArguments
 * serves for writing and for reading alike, so a pattern, which is taken apart through getters, is
 * put together again from the exchanged values.
 */
#include "QvSrv/Style/HatchPatternReq.h"

#include "KU/HatchPatternManager.h"
#include "QvSrv/Style/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxUpdateHatchPatternRequest, ZOxChangeRequest, L"UpdateHatchPattern")
IMPLEMENT_CHANGE_REQUEST(QVxOfferedHatchPatternsRequest, ZOxChangeRequest, L"OfferedHatchPatterns")

QVxUpdateHatchPatternRequest::QVxUpdateHatchPatternRequest(KUxHatchPattern pattern)
    : ZOxChangeRequest(MSG_QV_HATCH_PATTERN, TQU_CHANGES_MODEL), m_pattern(std::move(pattern))
{
}

JAxResult QVxUpdateHatchPatternRequest::_Execute(ZOxSceneDoc* document)
{
    document->GetHatchPatternManager()->UpdatePattern(m_pattern);
    return {};
}

void QVxUpdateHatchPatternRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    std::wstring name = m_pattern.Name(), description = m_pattern.Description();
    std::vector<KUxHatchPatternLine> lines = m_pattern.PatternLines();
    arguments(L"Name", name);
    arguments.Optional(L"Description", description);
    arguments.List(L"Angle", lines, [&](KUxHatchPatternLine& line, const std::wstring& number) {
        double angle = line.Angle(), spacing = line.Spacing(), offset = line.DashOffset();
        PkGePoint2d origin = line.Origin();
        std::vector<double> dashes = line.DashPattern();
        // A line has to have an angle and a spacing; its origin and offset may be left out.
        arguments(L"Angle" + number, angle);
        arguments(L"Spacing" + number, spacing);
        arguments.Optional(L"OriginX" + number, origin.x);
        arguments.Optional(L"OriginY" + number, origin.y);
        arguments.Optional(L"Offset" + number, offset);
        // The line's number is part of the key, which keeps the dashes of different lines apart:
        // with the numbers 1 and 2 for line and dash, the key is Line1Dash2.
        const std::wstring dashOfLine = L"Line" + number + L"Dash";
        arguments.List(dashOfLine, dashes,
                       [&](double& dash, const std::wstring& which) { arguments(dashOfLine + which, dash); });
        // The line is replaced whole, and dashes is moved from, so nothing may read it after this.
        line = KUxHatchPatternLine(angle, spacing, std::move(dashes), origin, offset);
    });
    // The id isn't among the arguments and is carried over from the pattern held before. The
    // locals are moved from, so this has to come last.
    m_pattern = KUxHatchPattern(m_pattern.Id(), std::move(name), std::move(description), std::move(lines));
}

QVxOfferedHatchPatternsRequest::QVxOfferedHatchPatternsRequest(std::vector<uint32_t> ids)
    : ZOxChangeRequest(MSG_QV_OFFERED_HATCH_PATTERNS, TQU_CHANGES_MODEL), m_ids(std::move(ids))
{
}

JAxResult QVxOfferedHatchPatternsRequest::_Execute(ZOxSceneDoc* document)
{
    document->GetHatchPatternManager()->SetOfferedHatches(m_ids);
    return {};
}

void QVxOfferedHatchPatternsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Pattern", m_ids,
                   [&](uint32_t& id, const std::wstring& number) { arguments(L"Pattern" + number, id); });
}
