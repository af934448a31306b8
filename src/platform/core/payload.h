#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

class Image;

// What notifications, tasks and values on views carry: nothing, a Json, any counted object or a picture.
class Payload {
public:
    Payload() = default;
    template <class T>
        requires(__is_convertible_to(const T&, Json))
    Payload(const T& json) : json_(json) {}
    Payload(std::initializer_list<Json::Entry> entries) : json_(entries) {}
    template <class T>
    Payload(const Ref<T>& object) : object_(object.counted()) {}
    Payload(const Image& image);

    bool isEmpty() const { return json_.isAbsent() && !object_; }
    // Of a Record: its data.
    Json json() const;
    Image image() const;
    template <class T>
    Ref<T> object() const {
        return object_.template as<T>();
    }

private:
    Json json_;
    Ref<Counted> object_;
};
