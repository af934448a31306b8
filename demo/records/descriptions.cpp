/*
 * Writes the descriptive part of a product's record in the language of the request: a summary, an
 * HTML text and, for products sold in sizes, size tables and a guide picture. descriptionFields
 * puts them together. Fixed texts and body measures come from descriptions.json, which words()
 * reads once, at first use; the rest comes from the product's own options and attributes.
 */
#include "demo/records/descriptions.h"

#include "demo/pictures/addresses.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "platform/text/html.h"

namespace {

constexpr double centimetresPerInch = 2.54;

const Json& words() {
    static const Json all = demoJson("descriptions.json");
    return all;
}

QString say(const DemoCall& request, const char* key) {
    return inLanguage(words()[key], request);
}

// Options go before attributes, and a name that was already listed is skipped. A first edition has
// its colour as both, so its row shows all the colours of the option and not just the one of the
// attribute.
QString factsTable(const DemoCall& request, const DemoProduct& product) {
    const QString row = "<tr><td>%1</td><td>%2</td></tr>";
    QString rows = row.arg(say(request, "model"), product.sku);
    QStringList listed;
    for (const DemoFeature& feature : product.options + product.attributes) {
        if (listed.contains(inLanguage(feature.name, request))) continue;
        listed.append(inLanguage(feature.name, request));
        QStringList values;
        for (const DemoFeature::Value& value : feature.values) values << inLanguage(value.name, request);
        // Both texts go into a single arg call, so a "%1" or "%2" inside a name would not be taken
        // for a placeholder.
        rows += row.arg(Html::escape(inLanguage(feature.name, request)), Html::escape(values.join(", ")));
    }
    return "<table>" + rows + "</table>";
}

// The texts from say() go in as they are, without the escaping that feature names get, so they
// must be valid HTML in descriptions.json.
QString fullText(const DemoCall& request, const DemoProduct& product) {
    const auto heading = [&](const char* key) { return "<p><strong>" + say(request, key) + "</strong></p>\n"; };
    const auto picture = [&](int view) {
        return QString(R"(<img src="%1">)").arg(pictureAddress(request, product.picturePath(view), "wap360"));
    };
    QString html = heading("why") + "<p>" + say(request, "reasons") + "</p>" + picture(1);
    html += heading("facts") + factsTable(request, product) + heading("closer") + picture(2) + picture(3);
    for (const QString& id : product.videoIds)
        html += QString(R"(<iframe src="%1"></iframe>)").arg(request.address("videoPlayer", "/embed/" + id));
    return html + QString(R"(<p><a href="%1">%2</a></p>)")
                      .arg(request.address("web", "/help/returns.html"), say(request, "help"));
}

Json sizeTable(const DemoCall& request, const DemoFeature& sizes, double unit, int decimals) {
    Json head = Json::list({inLanguage(sizes.name, request)});
    for (const Json& measure : words()["measures"].toList()) head.append(inLanguage(measure["name"], request));
    Json rows = Json::list();
    rows.append(head);
    for (int size = 0; size < sizes.values.size(); ++size) {
        Json row = Json::list({inLanguage(sizes.values[size].name, request)});
        for (const Json& measure : words()["measures"].toList())
            row.append(QString::number((measure["smallest"].toFloat() + size * measure["step"].toFloat()) / unit, 'f',
                                       decimals));
        rows.append(row);
    }
    return rows;
}

}  // namespace

Json descriptionFields(const DemoCall& request, const DemoProduct& product) {
    Json fields{{"description", say(request, "summary").arg(inLanguage(product.name, request))},
                {"desc", fullText(request, product)}};
    for (const DemoFeature& option : product.options) {
        // An option counts as sizes when its first value is "S" in English, so features.json must
        // list that one first. Colours are passed over here.
        if (inLanguage(option.values.first().name, "en") != u"S") continue;
        fields.set("sizeChart", Json::dict()
                                    .set(say(request, "centimetres"), sizeTable(request, option, 1, 0))
                                    .set(say(request, "inches"), sizeTable(request, option, centimetresPerInch, 1)));
        const auto measure = [&](int index) { return inLanguage(words()["measures"].at(index)["name"], request); };
        // Picks measures by their place, so descriptions.json needs at least five, and their order
        // matters.
        fields.set("guide_img", sizeGuideAddress(request, {measure(0), measure(1), measure(4)}));
    }
    return fields;
}
