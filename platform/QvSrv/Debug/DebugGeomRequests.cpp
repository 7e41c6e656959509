/*
 * Turns words such as "0 0 - 3 4" into display items and takes such items away again.
 * GeometryReader eats the words from the front and tells the shapes apart by what follows the
 * first point. The adding request then gives the item its look and puts it into the list of the
 * document's QVxDebugGeomNode, which is made when there is none. The removing request looks up all
 * its addresses before it touches that list.
 */
#include "QvSrv/Debug/DebugGeomRequests.h"

#include "KU/LostSelections.h"
#include "QvSrv/Debug/DebugGeomNode.h"
#include "QvSrv/Debug/Resources.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/AfterStep.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Unrecorded.h"

#include <charconv>
#include <cmath>
#include <numbers>
#include <optional>

IMPLEMENT_DYNAMIC(QVxDebugAddGeomRequest, ZOxNoTxnRequest)
IMPLEMENT_DYNAMIC(QVxDebugRemoveGeomRequest, ZOxNoTxnRequest)

namespace {
// The whole text has to be one finite number, otherwise the result is empty. ReadPoint relies on
// that to notice where a point ends, as neither "-" nor "r5" passes.
std::optional<double> ReadNumber(std::wstring_view text)
{
    // std::from_chars takes a leading minus but no plus.
    if (text.starts_with(L'+'))
        text.remove_prefix(1);
    std::string narrow;
    // What isn't ASCII becomes a question mark, which no number contains, so the text is refused
    // instead of being cut down to something that could pass as a digit.
    for (const wchar_t c : text)
        narrow += c < 128 ? char(c) : '?';
    double value = 0;
    const auto [end, error] = std::from_chars(narrow.data(), narrow.data() + narrow.size(), value);
    // from_chars stops without an error at the first character that doesn't fit, and it reads
    // "inf" and "nan" too. So "5mm" is refused by the test of the end, "inf" by the last one.
    const bool isRead = error == std::errc() && end == narrow.data() + narrow.size() && std::isfinite(value);
    return isRead ? std::optional(value) : std::nullopt;
}

// Reads the values from the first to the last.
class GeometryReader
{
public:
    explicit GeometryReader(std::span<const std::wstring> values) : m_values(values) {}

    // Null when they make nothing that could be seen.
    std::unique_ptr<VOxDisplayListItem> Read()
    {
        const std::optional<PkGePoint3d> first = ReadPoint();
        if (!first)
            return nullptr;
        if (m_values.empty())
            return std::make_unique<VOxDisplayListPoint>(*first);
        // A word is left here and a failed Take doesn't consume it, so ReadCircle can look at the
        // front one without a test.
        if (!Take(L"-"))
            return ReadCircle(*first);
        const std::optional<PkGePoint3d> second = ReadPoint();
        // Taken before the test below, so that whatever is still left then counts as an error.
        const bool isBox = Take(L"box");
        if (!second || !m_values.empty() || first->isEqualTo(*second))
            return nullptr;
        if (isBox)
            return std::make_unique<VOxDisplayListPolyLine>(OutlineBox(*first, *second));
        return std::make_unique<VOxDisplayListLine>(*first, *second);
    }

private:
    bool Take(std::wstring_view word)
    {
        if (m_values.empty() || m_values.front() != word)
            return false;
        m_values = m_values.subspan(1);
        return true;
    }

    // Stops at the first word that isn't a number and leaves it to the caller. A bare number goes
    // to the axis of its place, a named one to its own axis: "y=2 x=1" is a point, but "y=2 5" is
    // none, because the 5 stands second and would set y again.
    std::optional<PkGePoint3d> ReadPoint()
    {
        std::optional<double> coordinates[3];
        for (size_t next = 0; next < 3 && !m_values.empty(); ++next) {
            std::wstring_view value = m_values.front();
            size_t which = next;
            if (value.size() > 2 && value[1] == L'=' && value[0] >= L'x' && value[0] <= L'z') {
                which = size_t(value[0] - L'x');
                value.remove_prefix(2);
                if (value.size() > 1 && value.starts_with(L'"') && value.ends_with(L'"'))
                    value = value.substr(1, value.size() - 2);
            }
            const std::optional<double> number = ReadNumber(value);
            if (!number)
                break; // what follows the point
            if (coordinates[which])
                return std::nullopt;
            coordinates[which] = number;
            m_values = m_values.subspan(1);
        }
        if (!coordinates[0] || !coordinates[1])
            return std::nullopt;
        return PkGePoint3d(*coordinates[0], *coordinates[1], coordinates[2].value_or(0));
    }

    std::unique_ptr<VOxDisplayListItem> ReadCircle(const PkGePoint3d& center)
    {
        constexpr double kFullTurn = 2 * std::numbers::pi;
        if (m_values.size() > 3 || !m_values.front().starts_with(L'r'))
            return nullptr;
        const std::optional<double> radius = ReadNumber(std::wstring_view(m_values.front()).substr(1));
        // Without angles the arc runs from 0 to the full turn, which the test below makes a
        // circle.
        const std::optional<double> start = m_values.size() > 1 ? ReadNumber(m_values[1]) : 0,
                                    end = m_values.size() > 2 ? ReadNumber(m_values[2]) : kFullTurn;
        if (!radius || *radius <= 0 || !start || !end || *start == *end)
            return nullptr;
        if (std::abs(*end - *start) >= kFullTurn)
            return std::make_unique<VOxDisplayListCircle>(PkGeCircArc3d(center, {0, 0, 1}, *radius));
        // The end has to come after the start. From 3 to 1 becomes from 3 to about 7.28, past the
        // X direction.
        return std::make_unique<VOxDisplayListArc>(
            PkGeCircArc3d(center, {0, 0, 1}, {1, 0, 0}, *radius, *start, *end > *start ? *end : *end + kFullTurn));
    }

    // All edges in one go, which takes some of them twice.
    static std::vector<PkGePoint3d> OutlineBox(const PkGePoint3d& a, const PkGePoint3d& b)
    {
        std::vector<PkGePoint3d> points;
        // Neighbours in this list differ in one bit, so each step follows an edge. The 16 points
        // make 15 segments: the 12 edges, with 1-5, 3-7 and 2-6 drawn twice.
        for (const int corner : {0, 1, 3, 2, 0, 4, 5, 1, 5, 7, 3, 7, 6, 2, 6, 4}) // a bit for each coordinate
            points.push_back({corner & 1 ? b.x : a.x, corner & 2 ? b.y : a.y, corner & 4 ? b.z : a.z});
        return points;
    }

    // What is still to be read. The strings belong to the caller and must outlive the reader.
    std::span<const std::wstring> m_values;
};
} // namespace

QVxDebugAddGeomRequest::QVxDebugAddGeomRequest(std::vector<std::wstring> values, const JOxColor& color)
    : ZOxNoTxnRequest(MSG_QV_ADD_DEBUG_GEOMETRY, TQU_CHANGES_DISPLAY), m_values(std::move(values)), m_color(color)
{
}

JAxResult QVxDebugAddGeomRequest::_Execute(ZOxSceneDoc* document)
{
    constexpr int kInFront = 10; // of faces and edges on which it lies
    constexpr float kWidth = 2;
    // Read before anything else, so that words without a meaning don't leave an empty node in the
    // document.
    std::unique_ptr<VOxDisplayListItem> item = GeometryReader(m_values).Read();
    if (!item)
        return JAxResult(MSG_QV_NOT_DEBUG_GEOMETRY);
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(m_color));
    item->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{JOxLineStyle::kSolid, kWidth}));
    item->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kInFront));
    const TQuUnrecorded unrecorded;
    QVxDebugGeomNode::FindOrMake(*document)->GetDisplayList()->Add(TQuRef<VOxDisplayListItem>(item.release()));
    return {};
}

QVxDebugRemoveGeomRequest::QVxDebugRemoveGeomRequest(std::vector<std::wstring> addresses)
    : ZOxNoTxnRequest(MSG_QV_DELETE_DEBUG_GEOMETRY, TQU_CHANGES_DISPLAY), m_addresses(std::move(addresses))
{
}

QVxDebugRemoveGeomRequest::QVxDebugRemoveGeomRequest(std::vector<TQuRef<VOxDisplayListItem>> items)
    : ZOxNoTxnRequest(MSG_QV_DELETE_DEBUG_GEOMETRY, TQU_CHANGES_DISPLAY), m_items(std::move(items))
{
}

JAxResult QVxDebugRemoveGeomRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<QVxDebugGeomNode> node = QVxDebugGeomNode::Find(*document);
    // A copy, because the loop appends what the addresses stand for, and the request itself stays
    // as it was given.
    std::vector<TQuRef<VOxDisplayListItem>> items = m_items;
    for (const std::wstring& address : m_addresses) {
        // Without a node an address can't be found and the request fails, whereas one without
        // addresses simply ends below.
        const auto found = node ? node->FindItemsAt(address) : std::vector<TQuRef<VOxDisplayListItem>>();
        if (found.empty())
            return JAxResult(MSG_QV_NO_SUCH_DEBUG_GEOMETRY, {address});
        items.insert(items.end(), found.begin(), found.end());
    }
    if (!node)
        return {};
    const TQuUnrecorded unrecorded;
    const TQuRef<VOxDisplayList> list = node->GetDisplayList();
    for (const TQuRef<VOxDisplayListItem>& item : items)
        list->Remove(item, true);
    // An empty vector of items means everything too: the loop had nothing to remove, and the node
    // goes with its full list. It also goes after its last item, so that Find returns empty again.
    if (items.empty() || list->GetCount() == 0) {
        document->GetSceneRoot()->RemoveChild(node);
        TQuRefDeleteTarget(node);
    }
    NoteLostSelections();
    ZOxAfterStep::Schedule(); // then they leave their sets
    return {};
}
