// Keeps the values of a triad's hot zone within limits. The limits are texts: numbers with units, or equations.
#pragma once

#include "ZOUI/TriadTypes.h"

#include <string>

struct WAx
{
    enum ERelation : int
    {
        NoRelation = 0,
        Greater = 1,
        NotLess = 2,
        Less = 3,
        NotGreater = 4,
    };
};

class WAxTriadValueRestriction
{
public:
    enum EType : int // for what it counts
    {
        Always = 0,
        Dragging = 1,
        Typing = 2,
    };

    WAxTriadValueRestriction(WAxTriadTypes::EHotZone zone, WAx::ERelation relation, std::wstring equation, EType type)
        : m_zone(zone), m_relation1(relation), m_equation1(std::move(equation)), m_type(type)
    {
    }

    WAxTriadTypes::EHotZone HotZone() const { return m_zone; }
    EType Type() const { return m_type; }

    WAx::ERelation Relation1() const { return m_relation1; }
    const std::wstring& Equation1() const { return m_equation1; }
    WAx::ERelation Relation2() const { return m_relation2; }
    void Relation2(WAx::ERelation relation) { m_relation2 = relation; }
    const std::wstring& Equation2() const { return m_equation2; }
    void Equation2(std::wstring equation) { m_equation2 = std::move(equation); }

private:
    WAxTriadTypes::EHotZone m_zone;
    WAx::ERelation m_relation1;
    std::wstring m_equation1;
    WAx::ERelation m_relation2 = WAx::NoRelation;
    std::wstring m_equation2;
    EType m_type;
};
