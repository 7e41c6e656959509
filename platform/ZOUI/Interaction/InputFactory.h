// Inputs that are made by name: a type has factories, and each of them sets its inputs up for a common task.
#pragma once

#include <map>
#include <string>

class WAxInput;
class WAxInputFactory;
class WAxInteractor;

class WAxInputTypeFactory
{
public:
    explicit WAxInputTypeFactory(std::wstring type);
    WAxInputTypeFactory(const WAxInputTypeFactory&) = delete;
    WAxInputTypeFactory& operator=(const WAxInputTypeFactory&) = delete;
    ~WAxInputTypeFactory();

    static WAxInputTypeFactory* Find(const std::wstring& type); // null when nobody makes such inputs

    const std::wstring& Type() const { return m_type; }
    // The input belongs to the interactor, or to the caller when there is none. Null: no factory has the key.
    WAxInput* Make(const std::wstring& key, WAxInteractor* interactor, const std::wstring& name) const;

private:
    friend class WAxInputFactory;

    std::wstring m_type;
    std::map<std::wstring, WAxInputFactory*> m_factories;
};

class WAxInputFactory
{
public:
    // The type has to outlive it. Of two factories with one key the later one counts.
    WAxInputFactory(WAxInputTypeFactory* type, const std::wstring& key);
    WAxInputFactory(const WAxInputFactory&) = delete;
    WAxInputFactory& operator=(const WAxInputFactory&) = delete;
    virtual ~WAxInputFactory();

    virtual WAxInput* Create(WAxInteractor* interactor, const std::wstring& name) const = 0;

private:
    WAxInputTypeFactory* m_type;
    std::wstring m_key;
};
