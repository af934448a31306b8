// Compiled once for all work trees, so it may hold Qt and the standard library only.
#include <QByteArray>
#include <QColor>
#include <QDateTime>
#include <QHash>
#include <QImage>
#include <QList>
#include <QMap>
#include <QMargins>
#include <QPainter>
#include <QPainterPath>
#include <QRect>
#include <QRegularExpression>
#include <QSet>
#include <QString>
#include <QStringList>
#include <QTransform>
#include <QUrl>
#include <algorithm>
#include <atomic>
#include <cmath>
#include <memory>
#include <mutex>
#include <optional>
#include <typeinfo>
#include <utility>
#include <vector>

#ifdef WITH_GOOGLE_TEST
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#endif
