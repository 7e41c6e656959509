#include "Control/Picker/ArrowHeadComboBox.h"

#include "JAx/Message.h"
#include "Windows/System/Resource.h"

IMPLEMENT_DYNAMIC(QVxArrowHeadComboBox, ZOxImageComboBox)
IMPLEMENT_DYNAMIC(QVxArrowHeadServiceComboBox, ZOxImageComboBox)

namespace {
using Arrow = ZExArrowHeadUtil;

constexpr uint32_t kFacility = 44;

bool LoadPicture(UINT id, CBitmap& image, CSize& size)
{
    size = CSize(32, 16);
    return image.Attach(LoadBitmapW(JAx::GetFacilityHInst(kFacility), id));
}

CString GetName(Arrow::ArrowType type)
{
    return ZExResourceUtil::LoadStringW(Arrow::GetArrowId(type));
}
} // namespace

void QVxArrowHeadComboBox::FillArrowList(bool withWave)
{
    static constexpr Arrow::ArrowType kOrder[] = {
        Arrow::Filled, Arrow::Closed,         Arrow::Open,       Arrow::RightAngle,  Arrow::Slash,
        Arrow::Narrow, Arrow::NarrowOpen,     Arrow::HalfFilled, Arrow::Wide,        Arrow::WideOpen,
        Arrow::Dot,    Arrow::SmallDot,       Arrow::Circle,     Arrow::SmallCircle, Arrow::FilledSquare,
        Arrow::Square, Arrow::FilledTriangle, Arrow::Triangle,   Arrow::Wave,        Arrow::Integral,
        Arrow::None};
    ResetContent();
    for (const Arrow::ArrowType type : kOrder)
        if (type != Arrow::Wave || withWave)
            SetItemData(AddString(GetName(type)), type);
}

int QVxArrowHeadComboBox::SetArrowHead(Arrow::ArrowType type)
{
    if (type >= Arrow::Count)
        return -1;
    int index = GetCount() - 1;
    while (index >= 0 && GetItemData(index) != type)
        --index;
    SetCurSel(index);
    return index;
}

Arrow::ArrowType QVxArrowHeadComboBox::GetArrowHead() const
{
    return static_cast<Arrow::ArrowType>(GetItemData(GetCurSel()));
}

bool QVxArrowHeadComboBox::_GetItemText(int, uintptr_t data, CString& text)
{
    text = GetName(static_cast<Arrow::ArrowType>(data));
    return true;
}

bool QVxArrowHeadComboBox::_GetItemImage(int, uintptr_t data, CBitmap& image, CSize& size)
{
    return LoadPicture(Arrow::GetBitmap(static_cast<Arrow::ArrowType>(data)), image, size);
}

// --- Templates -------------------------------------------------------------------------------------------------------

void QVxArrowHeadServiceComboBox::FillArrowList(const std::vector<TQuRef<KYxTemplate>>& templates)
{
    ResetContent();
    m_templates = templates;
    for (size_t i = 0; i < m_templates.size(); ++i)
        SetItemData(AddString(m_templates[i] ? m_templates[i]->GetName() : std::wstring()), i);
}

TQuRef<KYxTemplate> QVxArrowHeadServiceComboBox::GetSelArrowHead() const
{
    const int index = GetCurSel();
    const size_t number = index == CB_ERR ? m_templates.size() : GetItemData(index);
    return number < m_templates.size() ? m_templates[number] : TQuRef<KYxTemplate>();
}

int QVxArrowHeadServiceComboBox::SetArrowHead(const TQuRef<KYxTemplate>& arrowhead)
{
    const auto found = std::ranges::find(m_templates, arrowhead);
    return SetCurSel(found == m_templates.end() ? -1 : static_cast<int>(found - m_templates.begin()));
}

void QVxArrowHeadServiceComboBox::RemoveFirstEntry()
{
    const int selected = GetCurSel();
    if (selected <= 0)
        return;
    FillArrowList({m_templates.begin() + 1, m_templates.end()});
    SetCurSel(selected - 1);
}

bool QVxArrowHeadServiceComboBox::_GetItemText(int, uintptr_t data, CString& text)
{
    if (data >= m_templates.size() || !m_templates[data])
        return false;
    text = m_templates[data]->GetName();
    return true;
}

bool QVxArrowHeadServiceComboBox::_GetItemImage(int, uintptr_t data, CBitmap& image, CSize& size)
{
    return data < m_templates.size() && m_templates[data] && LoadPicture(m_templates[data]->GetBitmap(), image, size);
}
