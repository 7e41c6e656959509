// Notifications before and after a change: observers say which events of which subject they want to hear.
#pragma once

#include "tqu/IDed.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

// Event code c has bit 2c before the change and bit 2c + 1 after it; codes from 30 on share bits 60 and 61.
constexpr uint64_t kBeforeChange = 0x1555555555555555;
constexpr uint64_t kAfterChange = 0x2AAAAAAAAAAAAAAA;

constexpr uint64_t TQuEventMask(uint32_t code) // both phases
{
    return uint64_t(3) << 2 * (code < 30 ? code : 30);
}

// What events are about: any object, whatever base class the pointer to it has.
class TQuSubject
{
public:
    TQuSubject() = default;
    template <class T> TQuSubject(T* object) : m_address(AddressOf(object)) {}
    template <class T> TQuSubject(const TQuRef<T>& ref) : TQuSubject(ref.get()) {}

    const void* Address() const { return m_address; }
    bool operator==(const TQuSubject&) const = default;

private:
    template <class T> static const void* AddressOf(const T* object)
    {
        if constexpr (std::is_base_of_v<TQuIDed, T>)
            return static_cast<const TQuIDed*>(object);
        else if constexpr (std::is_polymorphic_v<T>)
            return dynamic_cast<const void*>(object);
        else
            return object;
    }

    const void* m_address = nullptr;
};

class TQuEvent
{
public:
    TQuEvent(TQuSubject subject, uint32_t code) : m_subject(subject), m_code(code) {}
    virtual ~TQuEvent() = default;

    uint32_t GetCode() const { return m_code; }
    bool IsPre() const { return m_isPre; }

    // Before the change an observer may forbid it, if the sender asks after the notification. Those of ZOxAppEvent
    // don't; who wants to keep a document from being saved has a ZOxDocumentPart.
    void Cancel() { m_cancelled = m_cancelled || m_isPre; }
    bool IsCancelled() const { return m_cancelled; }

    // --- For other modules
    const TQuSubject& GetSubject() const { return m_subject; }

private:
    friend class TQuNotifier;

    TQuSubject m_subject;
    uint32_t m_code;
    bool m_isPre = false;
    bool m_cancelled = false;
};

// Hears events until it is destroyed. One that is a database object is deaf while it is deleted.
class TQuObjectObserver
{
public:
    TQuObjectObserver() = default;
    TQuObjectObserver(const TQuObjectObserver&) = delete;
    TQuObjectObserver& operator=(const TQuObjectObserver&) = delete;
    virtual ~TQuObjectObserver();

    virtual bool OnEvent(TQuEvent& event) = 0; // true keeps the event from the observers after this one
    virtual void Erased(const TQuSubject&) {}  // the subject is gone for good
    bool HasSubject() const { return !m_places.empty(); }

private:
    friend class TQuNotifier;

    struct Place // in the subject's list of observers
    {
        TQuSubject subject;
        size_t index;
    };
    Place* FindPlace(const TQuSubject& subject);

    std::vector<Place> m_places;
};

// Observes one object from its construction on.
class TQuOneObjectObserver : public TQuObjectObserver
{
public:
    TQuOneObjectObserver(TQuSubject subject, uint64_t events);

    virtual bool Notify(TQuEvent& event) = 0;

private:
    bool OnEvent(TQuEvent& event) final { return Notify(event); }
};

class TQuFunctionalObjectObserver : public TQuObjectObserver
{
public:
    explicit TQuFunctionalObjectObserver(std::function<bool(TQuEvent&)> function) : m_function(std::move(function)) {}
    bool OnEvent(TQuEvent& event) override { return m_function(event); }

private:
    std::function<bool(TQuEvent&)> m_function;
};

class TQuNotifier
{
public:
    // Tells the observers of the event's subject in the order in which they came. Answers false when it was cancelled.
    static bool NotifyOf(TQuEvent& event, uint64_t phase);

    static void NotifyOnEventTo(TQuSubject subject, TQuObjectObserver& observer, uint64_t events);
    static void EraseObserverOf(TQuSubject subject, TQuObjectObserver& observer);
    static void EraseSubject(TQuSubject subject); // subjects that are no database objects call it when they end
};
