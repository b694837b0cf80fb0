/*
 * Looks up sample texts by key and language in tables that are fixed at compile time. Get turns
 * the current language into a column and the key into a row, and returns the words where they
 * cross. The columns follow the order of SampleWords::Languages in the header, so the list there
 * and the rows here have to change together. A second table holds one sentence in many more
 * languages and is handed out whole, whatever the current language is. Nothing is written at run
 * time, so calls may come in any order.
 */
#include "content/gallery/SampleWords.h"

#include <algorithm>

namespace content {

namespace {

// One text in each of the languages, in the order of SampleWords::Languages. The array takes its
// size from that list. A row with too many words doesn't compile, but one with too few does: the
// rest are null pointers, and Get must not make a string from those. Whoever adds a language has
// to add a word to every row.
struct Row {
    std::string_view Key;
    std::array<const char*, std::size(SampleWords::Languages)> Words;
};

// Get takes the first row whose key fits, so a second row with the same key would never be seen.
// The order of the rows doesn't matter otherwise.
constexpr Row Rows[] = {
    {"options",
     {"Options", "Einstellungen", "ตั้งค่า", "الإعدادات", "विकल्प", "設定"}},
    {"choose",
     {"Choose", "Auswählen", "เลือก", "اختيار", "चुनें", "決定"}},
    {"back",
     {"Back", "Zurück", "ย้อนกลับ", "رجوع", "वापस", "戻る"}},
    {"speaker",
     {"Woman", "Frau", "ผู้หญิง", "امرأة", "महिला", "女性"}},
    {"line1",
     {"My son is still on the ninth floor!", "Mein Sohn ist noch im neunten Stock!", "ลูกชายฉันยังอยู่ชั้นเก้า!", "ابني ما زال في الطابق التاسع!", "मेरा बेटा अभी भी नौवीं मंज़िल पर है!", "息子がまだ九階にいるんです！"}},
    {"line2",
     {"Hold on to me. And don’t look down.", "Halt dich an mir fest. Und schau nicht nach unten.", "เกาะฉันไว้ แล้วอย่ามองลงไป", "تمسّك بي، ولا تنظر إلى الأسفل.", "मुझे कसकर पकड़ो। और नीचे मत देखना।", "しっかりつかまって。下は見ないで。"}},
    {"game",
     {"Game", "Spiel", "เกม", "اللعبة", "खेल", "ゲーム"}},
    {"display",
     {"Display", "Anzeige", "จอภาพ", "العرض", "डिस्प्ले", "画面"}},
    {"audio",
     {"Sound", "Ton", "เสียง", "الصوت", "ध्वनि", "サウンド"}},
    {"graphics",
     {"Graphics", "Grafik", "กราฟิก", "الرسومات", "ग्राफ़िक्स", "グラフィック"}},
    {"controls",
     {"Controls", "Steuerung", "การควบคุม", "التحكّم", "नियंत्रण", "操作"}},
    {"preset",
     {"Preset", "Voreinstellung", "ค่าสำเร็จรูป", "النمط", "प्रीसेट", "プリセット"}},
    {"vivid",
     {"Vivid", "Kräftig", "สดใส", "زاهٍ", "चटकीला", "あざやか"}},
    {"natural",
     {"Natural", "Natürlich", "ธรรมชาติ", "طبيعي", "प्राकृतिक", "ナチュラル"}},
    {"brightness",
     {"Brightness", "Helligkeit", "ความสว่าง", "السطوع", "चमक", "明るさ"}},
    {"contrast",
     {"Contrast", "Kontrast", "คอนทราสต์", "التباين", "कंट्रास्ट", "コントラスト"}},
    {"saturation",
     {"Saturation", "Sättigung", "ความอิ่มสี", "التشبّع", "रंग की गहराई", "彩度"}},
    {"sharpness",
     {"Sharpness", "Schärfe", "ความคมชัด", "الحدّة", "तीक्ष्णता", "シャープネス"}},
    {"resolution",
     {"Resolution", "Auflösung", "ความละเอียด", "الدقّة", "रिज़ॉल्यूशन", "解像度"}},
    {"upscaler",
     {"Upscaling", "Hochskalierung", "การขยายภาพ", "رفع الدقّة", "अपस्केलिंग", "アップスケール"}},
    {"balanced",
     {"Balanced", "Ausgewogen", "สมดุล", "متوازن", "संतुलित", "バランス"}},
    {"framerate",
     {"Frame rate", "Bildrate", "อัตราเฟรม", "معدّل الإطارات", "फ़्रेम दर", "フレームレート"}},
    {"vividtext",
     {"Stronger colours and a little more light. For a city that looks like a holiday.", "Kräftigere Farben und etwas mehr Licht. Für eine Stadt, die nach Urlaub aussieht.", "สีเข้มขึ้นและสว่างขึ้นเล็กน้อย สำหรับเมืองที่ดูเหมือนวันหยุด", "ألوان أقوى وقليل من الضوء الإضافي. لمدينة تبدو كأنها في عطلة.", "गहरे रंग और थोड़ी ज़्यादा रोशनी। एक ऐसे शहर के लिए जो छुट्टी जैसा लगे।", "色はより力強く、光は少し明るく。休日のように見える街のために。"}},
};

// This table doesn't depend on SampleWords::Languages, so a language can be added here alone. The
// sentence is the one under "line2" above; for the six languages there, both places have the same
// words, and a change to one should be made in the other.
constexpr LanguageSample Samples[] = {
    {"en", "English", "Hold on to me. And don’t look down."},
    {"zh_CN", "简体中文", "抓紧我，别往下看。"},
    {"es", "Español", "Agárrate a mí. Y no mires abajo."},
    {"pt_BR", "Português (Brasil)", "Segure em mim. E não olhe para baixo."},
    {"ru", "Русский", "Держись за меня. И не смотри вниз."},
    {"ja", "日本語", "しっかりつかまって。下は見ないで。"},
    {"ko", "한국어", "나를 꽉 잡아요. 그리고 아래를 보지 마세요."},
    {"de", "Deutsch", "Halt dich an mir fest. Und schau nicht nach unten."},
    {"fr", "Français", "Accroche-toi à moi. Et ne regarde pas en bas."},
    {"id", "Bahasa Indonesia", "Berpeganganlah padaku. Dan jangan lihat ke bawah."},
    {"tr", "Türkçe", "Bana sıkı tutun. Ve aşağı bakma."},
    {"th", "ไทย", "เกาะฉันไว้ แล้วอย่ามองลงไป"},
    {"vi", "Tiếng Việt", "Hãy bám chặt vào tôi. Và đừng nhìn xuống."},
    {"ar", "العربية", "تمسّك بي، ولا تنظر إلى الأسفل."},
    {"hi", "हिन्दी", "मुझे कसकर पकड़ो। और नीचे मत देखना।"},
    {"ta", "தமிழ்", "என்னைப் பிடித்துக்கொள். கீழே பார்க்காதே."},
    {"he", "עברית", "תחזיק בי חזק. ואל תסתכל למטה."},
    {"it", "Italiano", "Tieniti forte a me. E non guardare giù."},
    {"pl", "Polski", "Trzymaj się mnie. I nie patrz w dół."},
    {"ms", "Bahasa Melayu", "Pegang saya kuat-kuat. Dan jangan pandang ke bawah."},
    {"bn", "বাংলা", "আমাকে শক্ত করে ধরো। আর নিচে তাকিও না।"},
    {"my", "မြန်မာ", "ငါ့ကို မြဲမြဲကိုင်ထား။ အောက်ကို မကြည့်နဲ့။"},
    {"hr", "Hrvatski", "Drži se za mene. I ne gledaj dolje."},
    {"el", "Ελληνικά", "Κρατήσου πάνω μου. Και μην κοιτάς κάτω."},
    {"ml", "മലയാളം", "എന്നെ മുറുകെ പിടിക്കൂ. താഴേക്ക് നോക്കരുത്."},
    {"ne", "नेपाली", "मलाई बलियोसँग समात। र तल नहेर।"},
    {"ro", "Română", "Ține-te de mine. Și nu te uita în jos."},
    {"tl", "Filipino", "Kumapit ka sa akin. At huwag kang tumingin sa ibaba."},
    {"uk", "Українська", "Тримайся за мене. І не дивись униз."},
};

}  // namespace

std::string SampleWords::Get(std::string_view key) {
    const auto language = std::ranges::find(Languages, engine::TextLanguage::Current());
    // The place in Languages is the column: "de" has index 1, so "back" gives "Zurück". A language
    // that isn't in the list gets column 0, which is English only because "en" stands first there.
    const size_t column = language == std::end(Languages) ? 0 : size_t(language - std::begin(Languages));
    // Compares whole keys, and upper and lower case count as different.
    const auto row = std::ranges::find(Rows, key, &Row::Key);
    // An unknown key comes back as its own text, so a missing row shows up on the screen as the
    // key and not as a gap.
    return row == std::end(Rows) ? std::string(key) : row->Words[column];
}

// A view of the table, not a copy. The table lives as long as the program, so the span may be
// kept.
std::span<const LanguageSample> LanguageSamples() { return Samples; }

}  // namespace content
