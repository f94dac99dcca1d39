export type DrugClass =
  | 'paracetamol'
  | 'nsaid'
  | 'antiplatelet'
  | 'anticoagulant'
  | 'ace_arb'
  | 'beta_blocker'
  | 'k_sparing_diuretic'
  | 'diuretic'
  | 'statin'
  | 'nitrate'
  | 'pde5'
  | 'qt_prolonging'
  | 'ppi'
  | 'antacid'
  | 'sorbent'
  | 'penicillin'
  | 'macrolide'
  | 'fluoroquinolone'
  | 'tetracycline'
  | 'cephalosporin'
  | 'thyroid'
  | 'iron'
  | 'calcium'
  | 'magnesium'
  | 'zinc'
  | 'potassium'
  | 'ssri'
  | 'triptan'
  | 'methotrexate';

interface SubstanceRow {
  id: string;
  classes: readonly DrugClass[];
  /** Words by which texts name the substance, in lower case: international names first, then brands. */
  aliases: readonly string[];
}

/** An alias belongs to one substance; brands of several are in `combinationBrands`. */
// biome-ignore format: two lines a substance read better than one a word.
const SUBSTANCES = [
  { id: 'paracetamol', classes: ['paracetamol'],
    aliases: ['парацетамол', 'paracetamol', 'acetaminophen', 'ацетаминофен', 'панадол', 'panadol',
      'эффералган', 'калпол', 'цефекон'] },
  { id: 'ibuprofen', classes: ['nsaid'],
    aliases: ['ибупрофен', 'ibuprofen', 'нурофен', 'nurofen', 'миг', 'ибуклин', 'фаспик', 'бруфен'] },
  { id: 'aspirin', classes: ['nsaid', 'antiplatelet'],
    aliases: ['ацетилсалициловая кислота', 'ацетилсалициловая', 'acetylsalicylic acid', 'acetylsalicylic',
      'aspirin', 'аспирин', 'кардиомагнил', 'тромбо асс', 'тромбоасс', 'аспикор', 'цитрамон', 'аскофен',
      'ацетилсалицил қышқылы'] },
  { id: 'diclofenac', classes: ['nsaid'],
    aliases: ['диклофенак', 'diclofenac', 'вольтарен', 'voltaren', 'ортофен', 'диклак'] },
  { id: 'ketoprofen', classes: ['nsaid'],
    aliases: ['кетопрофен', 'ketoprofen', 'кетонал', 'фастум', 'фламакс', 'артрозилен', 'дексалгин',
      'декскетопрофен'] },
  { id: 'ketorolac', classes: ['nsaid'],
    aliases: ['кеторолак', 'ketorolac', 'кеторол', 'кетанов'] },
  { id: 'nimesulide', classes: ['nsaid'],
    aliases: ['нимесулид', 'nimesulide', 'найз', 'нимесил', 'нимика'] },
  { id: 'meloxicam', classes: ['nsaid'],
    aliases: ['мелоксикам', 'meloxicam', 'мовалис', 'амелотекс'] },
  { id: 'naproxen', classes: ['nsaid'],
    aliases: ['напроксен', 'naproxen', 'налгезин', 'тералив'] },
  { id: 'celecoxib', classes: ['nsaid'],
    aliases: ['целекоксиб', 'celecoxib', 'целебрекс', 'дилкса'] },
  { id: 'etoricoxib', classes: ['nsaid'],
    aliases: ['эторикоксиб', 'etoricoxib', 'аркоксиа', 'костарокс'] },
  { id: 'metamizole', classes: ['nsaid'],
    aliases: ['метамизол', 'metamizole', 'анальгин', 'баралгин', 'спазмалгон', 'темпалгин'] },
  { id: 'caffeine', classes: [],
    aliases: ['кофеин', 'caffeine'] },
  { id: 'phenylephrine', classes: [],
    aliases: ['фенилэфрин', 'phenylephrine'] },
  { id: 'warfarin', classes: ['anticoagulant'],
    aliases: ['варфарин', 'warfarin', 'варфарекс'] },
  { id: 'rivaroxaban', classes: ['anticoagulant'],
    aliases: ['ривароксабан', 'rivaroxaban', 'ксарелто', 'xarelto'] },
  { id: 'apixaban', classes: ['anticoagulant'],
    aliases: ['апиксабан', 'apixaban', 'эликвис', 'eliquis'] },
  { id: 'dabigatran', classes: ['anticoagulant'],
    aliases: ['дабигатран', 'dabigatran', 'прадакса', 'pradaxa'] },
  { id: 'clopidogrel', classes: ['antiplatelet'],
    aliases: ['клопидогрел', 'clopidogrel', 'плавикс', 'plavix', 'зилт', 'плагрил'] },
  { id: 'ticagrelor', classes: ['antiplatelet'],
    aliases: ['тикагрелор', 'ticagrelor', 'брилинта', 'brilinta'] },
  { id: 'enalapril', classes: ['ace_arb'],
    aliases: ['эналаприл', 'enalapril', 'энап', 'ренитек', 'берлиприл'] },
  { id: 'lisinopril', classes: ['ace_arb'],
    aliases: ['лизиноприл', 'lisinopril', 'диротон', 'лизинотон'] },
  { id: 'perindopril', classes: ['ace_arb'],
    aliases: ['периндоприл', 'perindopril', 'престариум', 'перинева', 'нолипрел'] },
  { id: 'ramipril', classes: ['ace_arb'],
    aliases: ['рамиприл', 'ramipril', 'тритаце', 'хартил'] },
  { id: 'losartan', classes: ['ace_arb'],
    aliases: ['лозартан', 'losartan', 'лозап', 'козаар', 'лориста'] },
  { id: 'valsartan', classes: ['ace_arb'],
    aliases: ['валсартан', 'valsartan', 'валз', 'диован', 'вальсакор'] },
  { id: 'telmisartan', classes: ['ace_arb'],
    aliases: ['телмисартан', 'telmisartan', 'микардис', 'телмиста'] },
  { id: 'bisoprolol', classes: ['beta_blocker'],
    aliases: ['бисопролол', 'bisoprolol', 'конкор', 'concor', 'бидоп', 'коронал', 'нипертен'] },
  { id: 'metoprolol', classes: ['beta_blocker'],
    aliases: ['метопролол', 'metoprolol', 'беталок', 'эгилок', 'корвитол'] },
  { id: 'nebivolol', classes: ['beta_blocker'],
    aliases: ['небиволол', 'nebivolol', 'небилет'] },
  { id: 'carvedilol', classes: ['beta_blocker'],
    aliases: ['карведилол', 'carvedilol', 'дилатренд', 'талитон'] },
  { id: 'spironolactone', classes: ['k_sparing_diuretic', 'diuretic'],
    aliases: ['спиронолактон', 'spironolactone', 'верошпирон', 'верошпилактон'] },
  { id: 'eplerenone', classes: ['k_sparing_diuretic', 'diuretic'],
    aliases: ['эплеренон', 'eplerenone', 'инспра', 'эспиро'] },
  { id: 'furosemide', classes: ['diuretic'],
    aliases: ['фуросемид', 'furosemide', 'лазикс'] },
  { id: 'hydrochlorothiazide', classes: ['diuretic'],
    aliases: ['гидрохлоротиазид', 'hydrochlorothiazide', 'гипотиазид'] },
  { id: 'indapamide', classes: ['diuretic'],
    aliases: ['индапамид', 'indapamide', 'арифон', 'индап'] },
  { id: 'atorvastatin', classes: ['statin'],
    aliases: ['аторвастатин', 'atorvastatin', 'липримар', 'аторис', 'торвакард', 'тулип'] },
  { id: 'rosuvastatin', classes: ['statin'],
    aliases: ['розувастатин', 'rosuvastatin', 'крестор', 'роксер', 'розукард', 'мертенил'] },
  { id: 'simvastatin', classes: ['statin'],
    aliases: ['симвастатин', 'simvastatin', 'зокор', 'вазилип'] },
  { id: 'nitroglycerin', classes: ['nitrate'],
    aliases: ['нитроглицерин', 'nitroglycerin', 'нитроспрей', 'нитроминт'] },
  { id: 'isosorbide', classes: ['nitrate'],
    aliases: ['изосорбид', 'isosorbide', 'моночинкве', 'кардикет', 'пектрол'] },
  { id: 'sildenafil', classes: ['pde5'],
    aliases: ['силденафил', 'sildenafil', 'виагра', 'viagra', 'визарсин', 'динамико'] },
  { id: 'tadalafil', classes: ['pde5'],
    aliases: ['тадалафил', 'tadalafil', 'сиалис', 'cialis'] },
  { id: 'amiodarone', classes: ['qt_prolonging'],
    aliases: ['амиодарон', 'amiodarone', 'кордарон'] },
  { id: 'omeprazole', classes: ['ppi'],
    aliases: ['омепразол', 'omeprazole', 'омез', 'ультоп', 'лосек', 'гастрозол'] },
  { id: 'esomeprazole', classes: ['ppi'],
    aliases: ['эзомепразол', 'esomeprazole', 'нексиум', 'nexium', 'эманера'] },
  { id: 'pantoprazole', classes: ['ppi'],
    aliases: ['пантопразол', 'pantoprazole', 'нольпаза', 'контролок', 'санпраз'] },
  { id: 'rabeprazole', classes: ['ppi'],
    aliases: ['рабепразол', 'rabeprazole', 'париет', 'разо', 'берета'] },
  { id: 'antacid', classes: ['antacid'],
    aliases: ['алмагель', 'маалокс', 'maalox', 'фосфалюгель', 'ренни', 'rennie', 'гевискон', 'gaviscon',
      'гастал', 'алгелдрат', 'антацид', 'antacid'] },
  { id: 'sorbent', classes: ['sorbent'],
    aliases: ['энтеросорбент', 'enterosorbent', 'энтеросгель', 'enterosgel', 'полисорб', 'смекта', 'smecta',
      'диосмектит', 'diosmectite', 'активированный уголь', 'activated charcoal', 'актываваны вугаль',
      'белсендірілген көмір', 'фильтрум', 'лактофильтрум',
      'полиметилсилоксана полигидрат', 'кремния диоксид коллоидный'] },
  { id: 'amoxicillin', classes: ['penicillin'],
    aliases: ['амоксициллин', 'amoxicillin', 'амоксиклав', 'аугментин', 'augmentin', 'флемоксин', 'флемоклав',
      'экоклав'] },
  { id: 'clavulanic_acid', classes: [],
    aliases: ['клавулановая кислота', 'clavulanic acid', 'клавуланат', 'клавулан қышқылы'] },
  { id: 'azithromycin', classes: ['macrolide', 'qt_prolonging'],
    aliases: ['азитромицин', 'azithromycin', 'сумамед', 'азитрокс', 'хемомицин', 'зитролид'] },
  { id: 'clarithromycin', classes: ['macrolide', 'qt_prolonging'],
    aliases: ['кларитромицин', 'clarithromycin', 'клацид', 'фромилид'] },
  { id: 'erythromycin', classes: ['macrolide', 'qt_prolonging'],
    aliases: ['эритромицин', 'erythromycin'] },
  { id: 'ciprofloxacin', classes: ['fluoroquinolone', 'qt_prolonging'],
    aliases: ['ципрофлоксацин', 'ciprofloxacin', 'ципролет', 'цифран'] },
  { id: 'levofloxacin', classes: ['fluoroquinolone', 'qt_prolonging'],
    aliases: ['левофлоксацин', 'levofloxacin', 'таваник', 'глево', 'флорацид'] },
  { id: 'doxycycline', classes: ['tetracycline'],
    aliases: ['доксициклин', 'doxycycline', 'юнидокс', 'юнидокс солютаб'] },
  { id: 'ceftriaxone', classes: ['cephalosporin'],
    aliases: ['цефтриаксон', 'ceftriaxone', 'роцефин'] },
  { id: 'cefixime', classes: ['cephalosporin'],
    aliases: ['цефиксим', 'cefixime', 'супракс', 'панцеф'] },
  { id: 'fluconazole', classes: ['qt_prolonging'],
    aliases: ['флуконазол', 'fluconazole', 'дифлюкан', 'флюкостат'] },
  { id: 'levothyroxine', classes: ['thyroid'],
    aliases: ['левотироксин', 'levothyroxine', 'эутирокс', 'euthyrox', 'l-тироксин', 'л-тироксин'] },
  { id: 'iron', classes: ['iron'],
    aliases: ['железо', 'железа сульфат', 'железа фумарат', 'железа гидроксид', 'железа бисглицинат', 'iron',
      'феррум лек', 'мальтофер', 'сорбифер', 'тотема', 'тардиферон', 'ферлатум', 'сидерал',
      'препарат железа', 'препараты железа', 'жалеза', 'темір'] },
  { id: 'calcium', classes: ['calcium'],
    aliases: ['кальций', 'кальция карбонат', 'кальция цитрат', 'calcium', 'кальций-д3 никомед', 'кальций д3',
      'кальцемин', 'натекаль'] },
  { id: 'magnesium', classes: ['magnesium'],
    aliases: ['магний', 'магния цитрат', 'магния лактат', 'магния оротат', 'magnesium', 'магне b6',
      'магне в6', 'магний b6', 'магний в6', 'магнелис', 'магнерот'] },
  { id: 'zinc', classes: ['zinc'],
    aliases: ['цинк', 'цинка пиколинат', 'цинка цитрат', 'цинка сульфат', 'zinc', 'цинкит', 'мырыш'] },
  { id: 'potassium', classes: ['potassium'],
    aliases: ['калий', 'калия хлорид', 'калия аспарагинат', 'potassium', 'панангин', 'аспаркам',
      'калий нормин'] },
  { id: 'vitamin_d', classes: [],
    aliases: ['колекальциферол', 'холекальциферол', 'cholecalciferol', 'витамин d3', 'витамин д3',
      'витамин d', 'витамин д', 'vitamin d3', 'vitamin d', 'аквадетрим', 'вигантол', 'детримакс',
      'фортедетрим', 'd3 дәрумені', 'д3 дәрумені', 'd дәрумені', 'д дәрумені'] },
  { id: 'sertraline', classes: ['ssri'],
    aliases: ['сертралин', 'sertraline', 'золофт', 'zoloft', 'серената', 'асентра', 'стимулотон'] },
  { id: 'escitalopram', classes: ['ssri', 'qt_prolonging'],
    aliases: ['эсциталопрам', 'escitalopram', 'ципралекс', 'селектра', 'элицея'] },
  { id: 'fluoxetine', classes: ['ssri'],
    aliases: ['флуоксетин', 'fluoxetine', 'прозак', 'prozac'] },
  { id: 'paroxetine', classes: ['ssri'],
    aliases: ['пароксетин', 'paroxetine', 'паксил', 'рексетин'] },
  { id: 'sumatriptan', classes: ['triptan'],
    aliases: ['суматриптан', 'sumatriptan', 'имигран', 'сумамигрен', 'амигренин'] },
  { id: 'methotrexate', classes: ['methotrexate'],
    aliases: ['метотрексат', 'methotrexate', 'методжект'] },
  { id: 'ondansetron', classes: ['qt_prolonging'],
    aliases: ['ондансетрон', 'ondansetron', 'латран', 'зофран'] },
  { id: 'metformin', classes: [],
    aliases: ['метформин', 'metformin', 'глюкофаж', 'сиофор'] },
  { id: 'cetirizine', classes: [],
    aliases: ['цетиризин', 'cetirizine', 'зиртек', 'zyrtec', 'зодак', 'цетрин'] },
  { id: 'loratadine', classes: [],
    aliases: ['лоратадин', 'loratadine', 'кларитин', 'claritin'] },
  { id: 'desloratadine', classes: [],
    aliases: ['дезлоратадин', 'desloratadine', 'эриус', 'дезал', 'лордестин'] },
] as const satisfies readonly SubstanceRow[];

export type SubstanceId = (typeof SUBSTANCES)[number]['id'];

export interface ClinicalSubstance extends SubstanceRow {
  id: SubstanceId;
}

/** In the order in which the substances of a medicine are listed. */
export const CLINICAL_SUBSTANCES: readonly ClinicalSubstance[] = SUBSTANCES;

const SUBSTANCES_BY_ID: ReadonlyMap<string, ClinicalSubstance> = new Map(
  CLINICAL_SUBSTANCES.map((substance) => [substance.id, substance]),
);

export function findClinicalSubstance(id: string): ClinicalSubstance | undefined {
  return SUBSTANCES_BY_ID.get(id);
}
