/*
 * Assigns the hot zones of a triad to slots of one array of texts, and clears those texts or
 * supplies their defaults. The switch in Find is the only mapping, since the const overload and
 * the index operators go through it. Those operators dereference its result, so they may be used
 * only with zones that have a case here.
 */
#include "Command/Triad/TriadValueTexts.h"

QVxTriadValueText* QVxTriadValueTexts::Find(EHotZone zone)
{
    switch (zone) {
    case WAxTriadTypes::DragX:
    // Both zones share slot 0, so a text stored for one is read back for the other.
    case WAxTriadTypes::eFollowEdgesSphere: // the way along the edges
        return &m_texts[0];
    case WAxTriadTypes::DragY:
        return &m_texts[1];
    case WAxTriadTypes::DragZ:
        return &m_texts[2];
    case WAxTriadTypes::RotateX:
        return &m_texts[3];
    case WAxTriadTypes::RotateY:
        return &m_texts[4];
    case WAxTriadTypes::RotateZ:
        return &m_texts[5];
    case WAxTriadTypes::RotateSphere:
        return &m_texts[6];
    case WAxTriadTypes::ScaleX:
        return &m_texts[7];
    case WAxTriadTypes::ScaleY:
        return &m_texts[8];
    case WAxTriadTypes::ScaleZ:
        return &m_texts[9];
    case WAxTriadTypes::ScaleYZ:
        return &m_texts[10];
    case WAxTriadTypes::ScaleXZ:
        return &m_texts[11];
    case WAxTriadTypes::ScaleXY:
        return &m_texts[12];
    case WAxTriadTypes::Scale:
        return &m_texts[13];
    case WAxTriadTypes::eDragRadius:
        return &m_texts[14];
    case WAxTriadTypes::eFollowEdge:
        return &m_texts[15];
    case WAxTriadTypes::Custom:
        return &m_texts[16];
    default:
        return nullptr;
    }
}

void QVxTriadValueTexts::ClearEquations()
{
    for (QVxTriadValueText& text : m_texts)
        text.equation.clear();
}

void QVxTriadValueTexts::ClearEntered()
{
    for (QVxTriadValueText& text : m_texts)
        text.entered.clear();
}

const wchar_t* QVxTriadValueTexts::GetDefault(EHotZone zone)
{
    // A factor of 1 and a shift or angle of 0 each change nothing. One scale bit in the zone is
    // enough for 1.0.
    return zone & WAxTriadTypes::kScales ? L"1.0" : L"0.0";
}
