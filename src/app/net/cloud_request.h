#pragma once

#include "app/net/kq_cloud.h"

// A path and its parameters, turned into what goes to the shop.
struct CloudRequest {
    // In order of precedence.
    enum class Cache { Week, Day, Memory, None };

    static CloudRequest get(const QString& path, const Json& params);
    static CloudRequest post(const QString& path, const Json& params, const KQCloud::Upload& upload);

    // It carries a photo.
    bool isUpload() const { return std::ranges::any_of(http.fields, &HttpRequest::Field::isFile); }

    QString path;
    // As in CloudFuture.
    QString api;
    QString description;
    HttpRequest http;
    Cache cache = Cache::None;
    QString cacheKey;
};
