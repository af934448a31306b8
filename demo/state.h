#pragma once

#include <map>
#include <memory>
#include <typeindex>

#include "platform/json/json.h"

// One value of each type that is asked for, so that every area keeps its own records without a common header.
class DemoState {
public:
    template <class T>
    T& get() {
        std::shared_ptr<void>& value = values_[typeid(T)];
        if (!value) value = std::make_shared<T>();
        return *static_cast<T*>(value.get());
    }

private:
    std::map<std::type_index, std::shared_ptr<void>> values_;
};

// All that one demo shop knows. Only the server's thread touches it.
struct DemoShop {
    QString address(const QString& hostSetting, const QString& path) const {
        return scheme + "://" + hosts[hostSetting].toText() + path;
    }

    QString scheme = "http";

    // The host names of the settings, by their keys.
    Json hosts;
    DemoState state;
    std::map<QString, DemoState> sessions;
};
