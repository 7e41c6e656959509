// A triad as assistive programs see it: below the element of its view stands one for the triad, and below that one for
// each hot zone with a value, which can be read and set.
#pragma once

#include "QojUia/AccessibleBase.h"
#include "ZOUI/TriadTypes.h"

class QVxTriadModifierImpl;

class QVxTriadItemAccessible : public UiaAccessibleBase, public UiaAccessibleGestureInterface
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;

    QVxTriadItemAccessible(UiaAccessibleBase* parent, QVxTriadModifierImpl& triad, EHotZone zone, const wchar_t* name);

    EHotZone GetHotZone() const { return m_zone; }
    void TellValue(); // if a drag has changed it

    std::wstring GetGestureValue() const override;
    void SetGestureValue(const std::wstring& text) override; // as if it were dragged there

protected:
    std::wstring _GenerateAutomationId() const override;

private:
    friend class QVxTriadAccessible;

    QVxTriadModifierImpl& m_triad;
    EHotZone m_zone;
    std::wstring m_toldValue; // what clients know
};

class QVxTriadAccessible : public UiaAccessibleBase
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;

    QVxTriadAccessible(UiaAccessibleBase* parent, QVxTriadModifierImpl& triad);

    // --- Drags by the user. Nothing happens for a hot zone without an element.
    void OnDragStarted(EHotZone zone);
    void OnValueChanged(EHotZone zone);
    void OnDragEnded(EHotZone zone);

protected:
    std::wstring _GenerateAutomationId() const override;

private:
    QVxTriadItemAccessible* FindItem(EHotZone zone) const;

    const QVxTriadModifierImpl& m_triad;
};

// Keeps the element of a triad while both the triad and the view's element exist.
class QVxTriadSceneViewAccessibleObserver
{
public:
    QVxTriadSceneViewAccessibleObserver(UiaAccessibleBase& view, QVxTriadModifierImpl& triad)
        : m_element(new QVxTriadAccessible(&view, triad)), m_serial(m_element->GetSerial())
    {
    }
    QVxTriadSceneViewAccessibleObserver(const QVxTriadSceneViewAccessibleObserver&) = delete;
    QVxTriadSceneViewAccessibleObserver& operator=(const QVxTriadSceneViewAccessibleObserver&) = delete;
    ~QVxTriadSceneViewAccessibleObserver() { delete GetElement(); }

    QVxTriadAccessible* GetElement() const { return SerialNumber::IsAlive(m_serial) ? m_element : nullptr; }

private:
    QVxTriadAccessible* m_element;
    uint64_t m_serial;
};
