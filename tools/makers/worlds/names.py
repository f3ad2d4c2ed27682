"""What players call the worlds: for each landscape, in each light, in English, Spanish, German and Arabic."""

LANGUAGES = ("en", "es", "de", "ar")

TABLE = """
moor_dawn      | Heather Moor      | Páramo del Brezo       | Heidemoor         | مرج الخلنج
moor_noon      | Lark Heights      | Altos de la Alondra    | Lerchenhöhe       | مرتفعات القبّرة
moor_dusk      | Ember Heath       | Brezal de Brasas       | Glutheide         | براري الجمر
moor_night     | Whispering Stones | Piedras del Susurro    | Flüstersteine     | الحجارة الهامسة
moor_winter    | Hoarfrost Moor    | Páramo de Escarcha     | Raureifmoor       | مرج الصقيع
forest_dawn    | Dewdrop Wood      | Bosque del Rocío       | Tautropfenwald    | غابة الندى
forest_noon    | Pine Hollow       | Valle de los Pinos     | Tannengrund       | وادي الصنوبر
forest_dusk    | Fox Glade         | Claro del Zorro        | Fuchslichtung     | مرج الثعلب
forest_night   | Owl Forest        | Bosque del Búho        | Eulenwald         | غابة البوم
forest_winter  | Silent Firs       | Abetos del Silencio    | Stille Tannen     | غابة السكون
coast_dawn     | Pearl Bay         | Bahía de las Perlas    | Perlenbucht       | خليج اللؤلؤ
coast_noon     | Gull Cliffs       | Riscos de la Gaviota   | Möwenklippen      | جروف النوارس
coast_dusk     | Lantern Point     | Punta del Farol        | Laternenkap       | رأس الفانوس
coast_night    | Beacon Rock       | Peñón del Faro         | Leuchtturmfels    | صخرة المنارة
coast_winter   | Northwind Shore   | Costa del Cierzo       | Nordwindküste     | ساحل ريح الشمال
fields_dawn    | Miller's Morning  | Alba del Molinero      | Müllers Morgen    | صباح الطحّان
fields_noon    | Tulip Fields      | Campos de Tulipanes    | Tulpenfelder      | حقول التوليب
fields_dusk    | Poppy Plains      | Llanos de Amapolas     | Mohnfelder        | سهول شقائق النعمان
fields_night   | Moonlit Mill      | Molino de la Luna      | Mondmühle         | طاحونة القمر
fields_autumn  | Harvest Acres     | Tierras de Cosecha     | Ernteland         | أرض الحصاد
lake_dawn      | Mirror Lake       | Lago Espejo            | Spiegelsee        | بحيرة المرآة
lake_noon      | Lily Waters       | Aguas del Nenúfar      | Seerosenbucht     | مياه الزنبق
lake_dusk      | Heron's Rest      | Remanso de la Garza    | Reiherruh         | مأوى البلشون
lake_night     | Silver Lake       | Lago de Plata          | Silbersee         | البحيرة الفضية
lake_autumn    | Amber Lake        | Lago de Ámbar          | Bernsteinsee      | بحيرة الكهرمان
desert_dawn    | Rose Dunes        | Dunas Rosadas          | Rosendünen        | كثبان الورد
desert_noon    | Palm Oasis        | Oasis de las Palmas    | Palmenoase        | واحة النخيل
desert_dusk    | Caravan Road      | Ruta de Caravanas      | Karawanenweg      | درب القوافل
desert_night   | Starry Sands      | Arenas Estrelladas     | Sternensand       | رمال النجوم
desert_autumn  | Saffron Desert    | Desierto de Azafrán    | Safranwüste       | صحراء الزعفران
garden_dawn    | Petal Garden      | Jardín de Pétalos      | Blütengarten      | حديقة البتلات
garden_noon    | Cherry Bridge     | Puente de Cerezos      | Kirschbrücke      | جسر الكرز
garden_dusk    | Crane Pond        | Estanque de la Grulla  | Kranichteich      | بركة الكركي
garden_night   | Firefly Pagoda    | Pagoda de Luciérnagas  | Lichterpagode     | برج اليراعات
garden_autumn  | Maple Garden      | Jardín de los Arces    | Ahorngarten       | حديقة القيقب
peaks_dawn     | Rosy Summit       | Cumbre Rosada          | Rosengipfel       | القمة الوردية
peaks_noon     | Bluebell Pass     | Paso de Campanillas    | Enzianpass        | ممر الزهور
peaks_dusk     | Eagle Peak        | Pico del Águila        | Adlerhorn         | قمة النسر
peaks_night    | Starlight Ridge   | Sierra del Lucero      | Sternengrat       | جبال الثريا
peaks_winter   | Snowcap Valley    | Valle Nevado           | Schneetal         | وادي الثلوج
isles_dawn     | Seashell Isle     | Isla de las Conchas    | Muschelinsel      | جزيرة الأصداف
isles_noon     | Turquoise Lagoon  | Laguna Turquesa        | Türkise Lagune    | البحيرة الفيروزية
isles_dusk     | Coral Cove        | Cala de Coral          | Korallenbucht     | خليج المرجان
isles_night    | Turtle Beach      | Playa de las Tortugas  | Schildkrötenstrand| شاطئ السلاحف
isles_autumn   | Trade Wind Cay    | Cayo de los Alisios    | Passatinsel       | جزيرة النسيم
canyon_dawn    | Balloon Valley    | Valle de los Globos    | Ballontal         | وادي المناطيد
canyon_noon    | Cactus Canyon     | Cañón del Cactus       | Kaktusschlucht    | أخدود الصبار
canyon_dusk    | Copper Mesa       | Meseta de Cobre        | Kupferfelsen      | هضبة النحاس
canyon_night   | Coyote Gorge      | Garganta del Coyote    | Kojotenklamm      | فجّ الذئب
canyon_autumn  | Echo River        | Río del Eco            | Echofluss         | نهر الصدى
castle_dawn    | Swallow Keep      | Torre de Golondrinas   | Schwalbenburg     | قلعة السنونو
castle_noon    | Kingsmeadow       | Pradera del Rey        | Königswiese       | مرج الملك
castle_dusk    | Minstrel Hill     | Colina del Juglar      | Spielmannshügel   | تلة المنشد
castle_night   | Sleeping Castle   | Castillo Dormido       | Traumschloss      | القلعة النائمة
castle_winter  | Winter Court      | Corte de Invierno      | Winterhof         | قصر الشتاء
savanna_dawn   | Gazelle Plains    | Llanura de Gacelas     | Gazellenweide     | سهول الغزلان
savanna_noon   | Giraffe Trail     | Senda de las Jirafas   | Giraffenpfad      | درب الزرافات
savanna_dusk   | Acacia Sunset     | Ocaso de las Acacias   | Akazienabend      | غروب الأكاسيا
savanna_night  | Lion's Dream      | Sueño del León         | Löwentraum        | حلم الأسد
savanna_autumn | Golden Grass      | Hierba Dorada          | Goldgras          | العشب الذهبي
"""


def read(table):
    """From each row's first cell to its texts by language."""
    rows = ([cell.strip() for cell in line.split("|")] for line in table.strip().splitlines())
    return {cells[0]: dict(zip(LANGUAGES, cells[1:])) for cells in rows}


NAMES = read(TABLE)
